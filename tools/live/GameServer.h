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

  // Without `isThere`, connections are refused until Start.
  explicit GameServer(bool isThere = true);
  ~GameServer();
  void Start() { _http.Start(); }
  const std::string& Url() const { return _http.Url; }
  // Returns these settings files with the address of this server in them.
  std::map<std::string, std::string> Settings(std::map<std::string, std::string> files = {}) const;

  // From now on the server also answers as the files of that folder say, except for the file that `without` names.
  // docs/backend.md describes them.
  void ReadAnswers(const std::filesystem::path& folder, const std::string& without = {});
  // Adds a plain page for GET and HEAD, whole or in part: ShowPage("/variants.json", {.Body = "[]"}).
  void ShowPage(const std::string& path, AnswerFiles::Page page);
  // Adds all files of a folder as pages below that path.
  void ShowFolder(const std::string& path, const std::filesystem::path& folder);
  // The pages that were asked for since the last call: "HEAD /variants.json", "GET /variants.json bytes=5-".
  std::vector<std::string> AskedPages();
  void SetBytesPerSecond(int speed) { _http.BytesPerSecond = speed; }

  // Changes a player as if he had played on another device.
  void Change(const std::function<void(Player&)>& change, int64_t id = FirstPlayer);
  Player Known(int64_t id = FirstPlayer) const;
  // Reads or changes all that the server knows. It answers nobody meanwhile.
  void Visit(const std::function<void(LiveWorld&)>& visit);

  // Sets the answer to all messages of that type. Most types have an empty answer otherwise.
  void Reply(game::pb::MessageTypes type, const google::protobuf::Message& reply);
  // Sets what the next requests get in place of their answer; with a type, only requests with a message of that type.
  // Late answers are late in the game's time, so that no test waits for them.
  using Mishap = AnswerFiles::Mishap;
  void Next(Mishap mishap, int times = 1, int type = AnyType);
  // While this is true, the server closes every connection without an answer.
  std::atomic<bool> IsDeaf = false;
  // From now on some bytes of the answers are wrong, always the same ones for the same seed. Logins, pings and the full
  // state of the player stay intact.
  void Damage(unsigned seed);

  struct Heard {
    int64_t UserId;
    std::string Token;
    std::vector<int> Types;
    bool operator==(const Heard&) const = default;
  };
  // The requests since the last call.
  std::vector<Heard> Requests();
  // The last message of that type from this player.
  template <class Message>
  Message Said(game::pb::MessageTypes type, int64_t id = FirstPlayer) const {
    return Known(id).LastSaid<Message>(type);
  }

 private:
  static constexpr int AnyType = -1;
  std::string Answer(const std::string& http);
  std::string AnswerPage(const std::string& http);
  Mishap Answer(const game::pb::Request& request, game::pb::Response& response);
  std::string Answer(const game::pb::GenericMessage& message, Player& player, const game::pb::Request& request);
  std::string AnswerItself(const game::pb::GenericMessage& message, Player& player, const game::pb::Request& request);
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
