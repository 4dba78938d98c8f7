#pragma once
#include <functional>
#include <map>
#include <string>

#include "tools/live/SocketServer.h"
#include "tools/live/Team.h"

namespace card::protobuf::socket::messages {
class GenericMessage;
}

// The connection over which teams chat, for the stand-in server.
class TeamSocket {
 public:
  // `visit` calls a function that may use the world, while nobody else does.
  explicit TeamSocket(std::function<void(const std::function<void(LiveWorld&)>&)> visit);
  std::string Url() const { return _server.Url + "socket/"; }

 private:
  using Message = card::protobuf::socket::messages::GenericMessage;
  // All of these run while nobody else uses the world.
  void Hear(LiveWorld& world, int guest, const std::string& message, bool isBinary);
  void Admit(LiveWorld& world, int guest, const std::string& packet);
  void Answer(LiveTeam& teams, int guest, const Message& question);
  void Say(int guest, const char* name, const Message& message);
  void PingAll(LiveTeam& teams);

  const std::function<void(const std::function<void(LiveWorld&)>&)> _visit;
  std::map<int, int64_t> _users;  // the player behind each guest who has shown his token
  SocketServer _server;
};
