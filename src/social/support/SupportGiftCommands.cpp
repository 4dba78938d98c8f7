#include "social/support/SupportGiftCommands.h"

#include "backend/GameBackendService.h"
#include "events/EventQuestion.h"
#include "foundation/logging/LogManager.h"
#include "social/support/SupportGiftService.h"

namespace game {
GetSupportGiftCommand::GetSupportGiftCommand(Callback<const pb::SupportGiftsMeta&> onGift, Callback<> onNothing)
    : CommandOf({.UserIdBound = true}), _onGift(std::move(onGift)), _onNothing(std::move(onNothing)) {}
void GetSupportGiftCommand::OnReply(const Answer& answer) {
  if (answer.status() == 0) return _onGift(answer.supportgiftsmeta());
  if (answer.status() == 1) return _onNothing();
  LogManager::LogError(LogTag::Support, "Unexpected status in support gift get {0}.", answer.status());
}

ConsumeSupportGiftCommand::ConsumeSupportGiftCommand(const pb::SupportGiftsMeta& gift, Callback<Result> onEnded)
    : CommandOf({.UserIdBound = true}), _onEnded(std::move(onEnded)) {
  *_request.mutable_supportgiftsmeta() = gift;
}
void ConsumeSupportGiftCommand::OnReply(const Answer& answer) {
  constexpr int granted = 0, isAnother = 2, wantsPing = 3;
  if (answer.status() < granted || answer.status() > wantsPing)
    LogManager::LogError(LogTag::Support, "Unexpected status in support gift consume {0}.", answer.status());
  _onEnded(answer.status() == granted ? Result::Granted : Result::Refused);
  if (answer.status() == isAnother) SupportGiftService::Instance().GetSupportGift();
  if (answer.status() == wantsPing) GameBackendService::Instance().Ping();
}
void ConsumeSupportGiftCommand::OnFailure(ReplyReason reason) {
  _onEnded(MayHaveArrived(*this, reason) ? Result::NoAnswer : Result::NotAsked);
}
}  // namespace game
