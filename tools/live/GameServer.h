#pragma once
#include <response.pb.h>

#include <atomic>
#include <mutex>
#include <optional>
#include <random>

#include "tools/live/HttpServer.h"
#include "tools/live/LiveWorld.h"

namespace card::protobuf::messages {
class GenericMessage;
class Request;
}  // namespace card::protobuf::messages

class TeamSocket;

// A small game server on this machine, which speaks over real HTTP:
//   GameServer server;
//   HeadlessGame game({.Files = server.Settings()});
//   server.Change([](GameServer::Player& player) { player.State.mutable_inventory()->set_coins(500); });
// Each device that logs in has a player of its own, the first one FirstPlayer. Accounts.cpp tells who signs in. A
// headless engine waits for its requests, so what one frame has sent is answered in the next one. "./play --live"
// starts it beside the game.
class GameServer {
 public:
  static constexpr int64_t FirstPlayer = LiveWorld::FirstPlayer, SecondPlayer = LiveWorld::SecondPlayer;
  using Player = LivePlayer;

  // Without `isThere` nobody answers before Start.
  explicit GameServer(bool isThere = true);
  ~GameServer();
  void Start() { _http.Start(); }
  const std::string& Url() const { return _http.Url; }
  // The files that tell a game where this server is. All else that `files` say stays true.
  std::map<std::string, std::string> Settings(std::map<std::string, std::string> files = {}) const;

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
  // Looks at all that it knows, or changes it, while nobody is answered.
  void Visit(const std::function<void(LiveWorld&)>& visit);

  // Says this to all messages of that type. Most of them get an empty answer otherwise.
  void Reply(game::pb::MessageTypes type, const google::protobuf::Message& reply);
  // What the next commands get, or only those requests that hold a message of that type. Answers that are too late are
  // so in the game's time, so that no test waits for them.
  using Mishap = AnswerFiles::Mishap;
  void Next(Mishap mishap, int times = 1, int type = AnyType);
  // Nothing that the game says arrives here.
  std::atomic<bool> IsDeaf = false;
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
  Message Said(game::pb::MessageTypes type, int64_t id = FirstPlayer) const {
    return Known(id).LastSaid<Message>(type);
  }

 private:
  static constexpr int AnyType = -1;
  std::string Answer(const std::string& http);
  std::string AnswerPage(const std::string& http);
  Mishap Answer(const game::pb::Request& request, game::pb::Response& response);
  std::string Answer(const game::pb::GenericMessage& message, Player& player, const std::string& device);
  std::string AnswerItself(const game::pb::GenericMessage& message, Player& player, const std::string& device);
  void DamageAnswer(int type, std::string& data);

  mutable std::mutex _mutex;
  LiveWorld _world;
  std::map<int, std::string> _replies;
  AnswerFiles _files;
  Mishap _mishap;
  int _mishaps = 0, _mishapType = AnyType;
  std::optional<std::minstd_rand> _damage;
  std::vector<Heard> _heard;
  std::vector<std::string> _askedPages;
  const std::unique_ptr<TeamSocket> _teams;
  HttpServer _http;
};
