#pragma once
#include <response.pb.h>
#include <syncFullResponseMessage.pb.h>

#include <mutex>
#include <optional>
#include <random>

#include "foundation/containers/Listed.h"
#include "protocol/Messages.h"
#include "tools/live/AnswerFiles.h"
#include "tools/live/HttpServer.h"

namespace card::protobuf::messages {
class Request;
}

// An answer that has to be worked out. Each feature lists its own in a source file of this folder.
struct LiveAnswer {
  int At;  // the type of the request
  std::string (*Reply)(const AnswerFiles::Memory& said);
};

// What the last command of that type has said.
template <class Message>
Message LastSaid(const AnswerFiles::Memory& said, int type) {
  Message message;
  if (const auto found = said.find(type); found != said.end()) message.ParseFromString(found->second.Last);
  return message;
}

// A small game server on this machine, which speaks over real HTTP:
//   GameServer server;
//   HeadlessGame game({.Files = server.Settings()});
//   server.Change([](GameServer::Player& player) { player.State.mutable_inventory()->set_coins(500); });
// Whoever logs in is the first player, and whoever signs in the second. A headless engine waits for its requests, so
// what one frame has sent is answered in the next one. "./play --live" starts it beside the game.
class GameServer {
 public:
  static constexpr int64_t FirstPlayer = 1001, SecondPlayer = 2002;
  struct Player {
    std::string Token;
    // Grows with each change. Who asks with another number must first fetch the state.
    int SyncId = 0;
    std::string Device = {};  // that has made the last change
    // What a full sync hands out. Where nobody else has changed it, the game has only missed an answer, and the
    // inventory that it sends counts.
    game::pb::SyncFullResponseMessage State{};
  };

  // Without `isThere` nobody answers before Start.
  explicit GameServer(bool isThere = true);
  void Start() { _http.Start(); }
  const std::string& Url() const { return _http.Url; }
  // The files that tell a game where this server is. All that the shipped settings say stays true.
  std::map<std::string, std::string> Settings(const std::string& shipped = "{}") const;

  // From now on the server also says what the files of that folder say; docs/backend.md describes them.
  // `without` names one of them that is left out.
  void ReadAnswers(const std::filesystem::path& folder, const std::string& without = {});
  // A plain page for GET and HEAD, whole or in part: ShowPage("/variants.json", {.Body = "[]"}).
  void ShowPage(const std::string& path, AnswerFiles::Page page);
  // All files of a folder, below that path.
  void ShowFolder(const std::string& path, const std::filesystem::path& folder);
  // Since the last question: "HEAD /variants.json", "GET /variants.json bytes=5-".
  std::vector<std::string> AskedPages();
  void SetBytesPerSecond(int speed) { _http.BytesPerSecond = speed; }

  // As from another device.
  void Change(const std::function<void(Player&)>& change, int64_t id = FirstPlayer);
  Player Known(int64_t id = FirstPlayer) const;

  // Says this to all messages of that type. Most of them get an empty answer otherwise.
  void Reply(game::pb::MessageTypes type, const google::protobuf::Message& reply);
  // What the next requests get in place of their answers, though they have done what they ask for.
  struct Mishap {
    int Status = 200;  // 0 closes the connection
    std::string Body = {};
    game::pb::ResultCodes Result = game::pb::RESULT_SUCCESS;  // written when there is no body
  };
  void Next(Mishap mishap, int times = 1);
  // From now on some bytes of what it says are wrong, always the same for one seed. Who the player is stays true.
  void Damage(unsigned seed);

  struct Heard {
    int64_t UserId;
    std::string Token;
    std::vector<int> Types;
    bool operator==(const Heard&) const = default;
  };
  // Since the last question.
  std::vector<Heard> Requests();
  // What the last command of that type has said.
  template <class Message>
  Message Said(game::pb::MessageTypes type) const {
    const std::lock_guard lock(_mutex);
    return LastSaid<Message>(_said, type);
  }

 private:
  std::string Answer(const std::string& http);
  std::string AnswerPage(const std::string& http);
  void Answer(const game::pb::Request& request, game::pb::Response& response);
  std::string Answer(int type, const std::string& payload, Player& player, const std::string& device);
  void DamageAnswer(int type, std::string& data);

  mutable std::mutex _mutex;
  std::map<int64_t, Player> _players{{FirstPlayer, {"secret1"}}, {SecondPlayer, {"secret2"}}};
  std::map<int, std::string> _replies;
  AnswerFiles::Memory _said;
  AnswerFiles _files;
  Mishap _mishap;
  int _mishaps = 0;
  std::optional<std::minstd_rand> _damage;
  std::vector<Heard> _heard;
  std::vector<std::string> _askedPages;
  HttpServer _http;
};
