/*
 * Builds the request for tests and segments and sends it unless one is already in progress.
 * Logins, level ends and full syncs lead to the sending method, while the start of the game takes
 * the same command for its own list. The callbacks of the command clear the flag, and a success
 * also restarts the cooldown.
 */
#include "abtest/AbAndSegmentRelatedDataMediator.h"

#include <loginResponseMessage.pb.h>

#include "abtest/GetAbAndSegmentRelatedDataCommand.h"
#include "backend/GameBackendService.h"
#include "backend/ServerNews.h"
#include "engine/core/Clock.h"
#include "events/EventsDataService.h"
#include "foundation/app/Constants.h"

namespace game {
// Only after this time does a new request make the server look for new tests.
static constexpr double FetchCooldownInSeconds = 300;

void AbAndSegmentRelatedDataMediator::Initialize() {
  ControllerInjectorBase::Initialize();
  const auto fetch = [this](const ServerNews::Login& login) {
    if (login.Answer.restore() == 0) TrySendAbAndSegmentRelatedDataCommand();
  };
  _loggedIn = ServerNews::Instance().LoggedIn.Subscribe({this, fetch}, LoginOrder::AbTests);
}

std::shared_ptr<Command> AbAndSegmentRelatedDataMediator::MakeCommand() {
  // Infinite before the first success, so the first request asks for new tests. Later 299 s are
  // too few and 300 s are enough.
  const double age = Clock::Instance().RealTime() - _lastFetchTime;
  const Callback<> onSuccess{this, [this] {
    _isCommandInProgress = false;
    _lastFetchTime = Clock::Instance().RealTime();
  }};
  // A failure leaves _lastFetchTime alone, so the cooldown still counts from the last success.
  const Callback<> onFailure{this, [this] { _isCommandInProgress = false; }};
  return std::make_shared<GetAbAndSegmentRelatedDataCommand>(std::string(Constants::CurrentPlatform),
                                                             age >= FetchCooldownInSeconds, onSuccess, onFailure);
}

void AbAndSegmentRelatedDataMediator::TrySendAbAndSegmentRelatedDataCommand() {
  if (_isCommandInProgress) return;
  auto command = MakeCommand();
  _isCommandInProgress = true;  // set before Send, inside which an offline command fails
  GameBackendService::Instance().Send(std::move(command));
  EventsDataService::Instance().OnEventDataFetchStarted();
}
void AbAndSegmentRelatedDataMediator::AddAbAndSegmentRelatedDataCommand(CommandList& commands) {
  commands.push_back(MakeCommand());
}
}  // namespace game
