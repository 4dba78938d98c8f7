#include "social/chat/messages/SentMessages.h"

#include "foundation/data/ServerJson.h"
#include "player/UserService.h"
#include "social/chat/ChatAction.h"
#include "social/chat/socket/GameSocketService.h"

namespace game {
bool SentMessages::ChangeTeam(int64_t team) {
  if (std::exchange(_team, team) == team) return false;
  _messages.clear();
  return true;
}

void SentMessages::Send(const std::string& message, const Callback<>& onSilence) {
  const auto sent = std::make_shared<Message>(message, _newest);
  _messages.push_back(sent);
  const auto finish = [known = std::weak_ptr(sent), onSilence](bool isAnswered) {
    const auto sent = known.lock();
    if (!sent) return;  // a newer history has told
    sent->IsAnswered = isAnswered;
    if (!isAnswered) onSilence();
  };
  GameSocketService::Instance().RequestSendChatMessage(message, {this, finish});
}

void SentMessages::Hear(const ServerJson& action) {
  const int64_t time = action["timestamp"].Long();
  _newest = std::max(_newest, time);
  if (action["type"].Integer(-1) != ChatAction::Message || action["uid"].Long() != UserService::Instance().UserId())
    return;
  const auto found = std::ranges::find_if(_messages, [time, text = action["data"].Text()](const auto& sent) {
    return sent->Text == text && sent->After < time;
  });
  if (found != _messages.end()) _messages.erase(found);
}

std::string SentMessages::TakeLost() {
  std::string lost;
  for (const auto& message : std::exchange(_messages, {}))
    if (!message->IsAnswered) lost += (lost.empty() ? "" : " ") + message->Text;
  return lost;
}
}  // namespace game
