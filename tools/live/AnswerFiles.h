#pragma once
#include <filesystem>
#include <map>
#include <string>

// The files that tell the stand-in game server what to say. docs/backend.md describes them.
class AnswerFiles {
 public:
  struct Page {
    int Status = 200;  // 0 closes the connection
    std::string Body = {};
  };
  // What the game has sent so far, by the type of its messages.
  struct Heard {
    int Times = 0;
    std::string Last = {};
  };
  using Memory = std::map<int, Heard>;

  // `url` is the server's own. It takes the place of "{server}" in the files.
  explicit AnswerFiles(std::string url = {});

  // Reads all files of a folder but the one `without` names. Throws an error that names the file when one is wrong.
  void Read(const std::filesystem::path& folder, const std::string& without = {});

  // The bytes of the answer to messages of that type; empty where no file has one.
  std::string Reply(int type, const Memory& memory) const;
  // The text of a settings file, with the server's address and all that the answer files change.
  std::string ChangeSettings(const std::string& settings) const;
  std::map<std::string, Page> Pages;  // by path, as "/variants.json"

 private:
  struct Answer {
    std::string Message, Json;
  };
  void ReadFile(const std::filesystem::path& file);

  std::string _url;
  int64_t _start;  // of the server, in Unix seconds
  std::map<int, Answer> _answers;
  std::string _settings = "{}";
};
