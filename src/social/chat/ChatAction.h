#pragma once
#include <cstdint>

#include "foundation/containers/Listed.h"
#include "foundation/data/ServerJson.h"

namespace game {
class TeamChatView;

// Something that the server has written into a team's chat. Each feature lists what it reads in its own source file:
//   static const Listed<ChatAction> Join{{ChatAction::Join, [](auto& chat, const ServerJson& action, bool isNew) {...}}};
struct ChatAction {
  enum Type { Message, Login, Logout, Join, Leave, LifeRequest, Kick, RivetPassGift, CardRequest, CollectionGift };
  int At;  // its type
  // Adds a row to the chat, if it has something to show. `receivedNow` is false for what was there before the chat
  // opened.
  void (*Resolve)(TeamChatView& chat, const ServerJson& action, bool receivedNow);
};

// Somebody has left the team, so his requests vanish from the chat. Features that show requests list themselves.
struct ChatFarewell {
  int At;  // the ChatAction::Type of such a request
  void (*Hear)(int64_t userId);
  static void Tell(int64_t userId) {
    for (const ChatFarewell& farewell : Listed<ChatFarewell>::All()) farewell.Hear(userId);
  }
};
}  // namespace game
