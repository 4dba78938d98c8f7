#include "social/chat/socket/SocketIo.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"

namespace game {
namespace {
// What the first character of a message says, and the second if it is a packet.
enum Carrier : char { Greeting = '0', Ping = '2', Pong = '3', Packet = '4' };
enum PacketKind : char { Connect = '0', Disconnect = '1', ConnectError = '4', BinaryEvent = '5' };

// Packets for the space "/team" begin with "/team,", those for the space "/" with nothing.
std::string DoorOf(std::string_view space) {
  return space == "/" ? "" : std::string(space) + ",";
}
std::string TakeSpace(std::string_view& packet) {
  if (!packet.starts_with('/')) return "/";
  const size_t end = std::min(packet.find(','), packet.size());
  const std::string space(packet.substr(0, end));
  packet.remove_prefix(std::min(end + 1, packet.size()));
  return space;
}
}  // namespace

SocketIo::SocketIo(std::vector<std::string> spaces, std::string authentication)
    : _spaces(std::move(spaces)), _authentication(std::move(authentication)) {}

void SocketIo::Emit(std::string_view space, std::string_view name, std::string bytes) const {
  constexpr std::string_view oneBinaryPart = "451-";
  OnSay(
      std::string(oneBinaryPart) + DoorOf(space) + "[\"" + std::string(name) + "\",{\"_placeholder\":true,\"num\":0}]",
      false);
  OnSay(bytes, true);
}

void SocketIo::Hear(std::string_view message, bool isBinary) {
  if (isBinary) {
    if (const std::string name = std::exchange(_awaitsBytes, {}); !name.empty()) OnMessage(name, std::string(message));
    return;
  }
  if (message.empty()) return;
  const char kind = message.front();
  message.remove_prefix(1);
  if (kind == Ping) OnSay(std::string(1, Pong) + std::string(message), false);
  if (kind == Packet) HearPacket(message);
  if (kind != Greeting) return;
  const auto greeting = ServerJson::Parse(message);
  constexpr double milliseconds = 1000, shortest = 1, longest = 3600;
  const double silence = greeting["pingInterval"].Number(25000) + greeting["pingTimeout"].Number(20000);
  OnPaceKnown(std::clamp(silence / milliseconds, shortest, longest));
  for (const std::string& space : _spaces) OnSay(std::string{Packet, Connect} + DoorOf(space) + _authentication, false);
}

void SocketIo::HearPacket(std::string_view packet) {
  if (packet.empty()) return;
  const char kind = packet.front();
  packet.remove_prefix(1);
  if (kind == BinaryEvent) {
    if (!packet.starts_with("1-")) return;  // nobody sends us more than one part
    packet.remove_prefix(2);
  }
  const std::string space = TakeSpace(packet);
  switch (kind) {
    case Connect:
      return OnSpaceOpened(space, ServerJson::Parse(packet)["sid"].Text());
    case Disconnect:
      return OnSpaceClosed(space);
    case ConnectError:
      return OnSpaceRefused(space, ServerJson::Parse(packet)["message"].Text());
    case BinaryEvent:
      // A number before the message asks for a receipt, which no news needs.
      packet.remove_prefix(std::min(packet.find_first_not_of("0123456789"), packet.size()));
      if (const auto parts = ServerJson::Parse(packet).Elements(); !parts.empty()) _awaitsBytes = parts.front().Text();
      return;
    default:
      return;
  }
}
}  // namespace game
