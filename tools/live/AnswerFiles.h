#pragma once
#include <resultCodes.pb.h>

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "protocol/Messages.h"

// The files that tell the stand-in game server what to say. docs/backend.md describes them.
class AnswerFiles {
 public:
  struct Page {
    int Status = 200;  // 0 closes the connection
    std::string Body = {};
    std::map<std::string, std::string> Headers = {};
  };
  // What the game gets in place of an answer, though the server has done what it was asked for.
  struct Mishap {
    int Status = 200;       // 0 closes the connection
    std::string Body = {};  // if it is empty, the answer stays
    game::pb::ResultCodes Result = game::pb::RESULT_SUCCESS;
    double Seconds = 0;        // the delay in the game's time; too long a one is a time-out
    std::string Refusal = {};  // from files: the bytes of an answer that refuses what was asked for
  };
  // What the game has sent so far, by the type of its messages.
  struct Heard {
    int Times = 0;
    std::string Last = {};
  };
  using Memory = std::map<int, Heard>;
  // Fills an empty `message` with the last one of that type. If a live event is named, a message about another event
  // does not count: each event begins clean after the last one of its kind.
  static void ReadLast(const Memory& memory, int type, google::protobuf::Message& message, int64_t eventId = 0);

  // `url` is the server's address, which takes the place of "{server}" in the files.
  explicit AnswerFiles(std::string url = {});

  // Reads all files of a folder but the one `without` names. Throws an error that names the file when one is wrong.
  void Read(const std::filesystem::path& folder, const std::string& without = {});

  // The bytes of the answer to messages of that type; empty if no file has one.
  std::string Reply(int type, const Memory& memory) const;
  // The next of the mishaps that the files list for a path or a type of message. After the last one the first one comes
  // again.
  Mishap NextMishap(const std::string& pathOrType);
  // Returns these settings files, by path, with the server's address and all that the answer files change.
  std::map<std::string, std::string> ChangeSettings(std::map<std::string, std::string> files) const;
  std::map<std::string, Page> Pages;  // by path, as "/variants.json"

 private:
  struct Answer {
    std::string Message, Json;
  };
  void ReadFile(const std::filesystem::path& file);

  std::string _url;
  int64_t _start;  // of the server, in Unix seconds
  std::map<int, Answer> _answers;
  struct Row {
    std::vector<Mishap> Mishaps;
    size_t Next = 0;
  };
  std::map<std::string, Row> _mishaps;
  std::string _settings = "{}";
};
