#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/Namespace.h"

namespace game {
// The packets that the chat's server speaks over its line. One line carries several spaces, each of which must be
// opened, and in them named messages that hold some bytes. This class owns no socket: its user passes messages to Hear,
// and sends those of OnSay.
class SocketIo {
 public:
  // `authentication` is a JSON object, which is sent to open each space.
  SocketIo(std::vector<std::string> spaces, std::string authentication);

  // What the server has sent.
  void Hear(std::string_view message, bool isBinary);
  // What is to be sent, and whether it is binary.
  Event<const std::string&, bool> OnSay;

  void Emit(std::string_view space, std::string_view name, std::string bytes) const;

  // The longest time for which the server is ever silent, in seconds.
  Event<double> OnPaceKnown;
  Event<const std::string&, const std::string&> OnSpaceOpened;   // and the id of the session
  Event<const std::string&, const std::string&> OnSpaceRefused;  // and why; the line stays open
  Event<const std::string&> OnSpaceClosed;
  // The name of a message, and its bytes.
  Event<const std::string&, const std::string&> OnMessage;

 private:
  void HearPacket(std::string_view packet);

  const std::vector<std::string> _spaces;
  const std::string _authentication;
  std::string _awaitsBytes;  // the name of a message whose bytes come next
};
}  // namespace game
