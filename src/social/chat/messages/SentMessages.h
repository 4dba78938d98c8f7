#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
class ServerJson;

// What the player has written to his team, until it is known to have arrived. A line may be dead for some time before
// anybody notices, and by then the player may be in a level. So this outlives the chat.
class SentMessages final : public Service<SentMessages, ServiceScopeType::ApplicationScope> {
 public:
  // To be called before a line to a team opens. True if it is another team than before: what he has written to that one
  // is forgotten.
  bool ChangeTeam(int64_t team);
  // `onSilence` is called if the server does not answer within some seconds: the line is of no use any more.
  void Send(const std::string& message, const Callback<>& onSilence);
  // To be called with each action in the chat, new ones and those of its history.
  void Hear(const ServerJson& action);
  // To be called when the whole history was heard. Returns the messages that nobody has got, and forgets all.
  std::string TakeLost();
  // What stands in the player's field, kept for him while he is in a level.
  std::string Draft;

 private:
  struct Message {
    std::string Text;
    int64_t After;  // the time of the newest action before it; tells it from an earlier message with the same text
    bool IsAnswered = false;
  };
  std::vector<std::shared_ptr<Message>> _messages;
  int64_t _team = 0;
  int64_t _newest = 0;  // the time of the newest action, in the server's milliseconds
};
}  // namespace game
