#include "abtest/AbAndSegmentRelatedDataMediator.h"

#include <loginResponseMessage.pb.h>

#include "abtest/GetAbAndSegmentRelatedDataCommand.h"
#include "backend/GameBackendService.h"
#include "backend/ServerNews.h"
#include "engine/core/Clock.h"
#include "events/EventsDataService.h"
#include "foundation/app/Constants.h"

namespace game {
// After that many seconds the server looks for new tests again.
static constexpr double FetchCooldownInSeconds = 300;

void AbAndSegmentRelatedDataMediator::Initialize() {
  ControllerInjectorBase::Initialize();
  _loggedIn = ServerNews::Instance().LoggedIn.Subscribe({this,
                                                         [this](const ServerNews::Login& login) {
    if (login.Answer.restore() == 0) TrySendAbAndSegmentRelatedDataCommand();
  }},
                                                        LoginOrder::AbTests);
}

std::shared_ptr<Command> AbAndSegmentRelatedDataMediator::MakeCommand() {
  const double age = Clock::Instance().RealTime() - _lastFetchTime;
  return std::make_shared<GetAbAndSegmentRelatedDataCommand>(
      std::string(Constants::CurrentPlatform), age >= FetchCooldownInSeconds,
      Callback<>{this,
                 [this] {
    _isCommandInProgress = false;
    _lastFetchTime = Clock::Instance().RealTime();
  }},
      Callback<>{this, [this] { _isCommandInProgress = false; }});
}

void AbAndSegmentRelatedDataMediator::TrySendAbAndSegmentRelatedDataCommand() {
  if (_isCommandInProgress) return;
  auto command = MakeCommand();
  _isCommandInProgress = true;  // offline it fails inside Send
  GameBackendService::Instance().Send(std::move(command));
  EventsDataService::Instance().OnEventDataFetchStarted();
}
void AbAndSegmentRelatedDataMediator::AddAbAndSegmentRelatedDataCommand(CommandList& commands) {
  commands.push_back(MakeCommand());
}
}  // namespace game
