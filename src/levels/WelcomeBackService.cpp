#include "levels/WelcomeBackService.h"

#include "abtest/AbTestService.h"
#include "abtest/services/WelcomeBackAbService.h"
#include "backend/GameBackendService.h"
#include "database/dao/GeneralDao.h"
#include "engine/core/Clock.h"
#include "foundation/logging/LogManager.h"
#include "levels/WelcomeBackCommands.h"
#include "levels/session/LevelDependencies.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "system/DeviceUtils.h"

namespace game {
void WelcomeBackService::Initialize() {
  ControllerInjectorBase::Initialize();
  SendGetWelcomeBackInfoCommand();
}

void WelcomeBackService::SendGetWelcomeBackInfoCommand() {
  _hasConsumedWelcomeBack = false;
  const auto consume = [this](int64_t secondsAway) {
    GameBackendService::Instance().Send(std::make_shared<ConsumeWelcomeBackCommand>(
        secondsAway, Callback<>{this, [this, secondsAway] {
                                  ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope,
                                                                      Consume(secondsAway));
                                }}));
  };
  GameBackendService::Instance().Send(std::make_shared<GetWelcomeBackInfoCommand>(Callback<int64_t>{this, consume}));
}

// What he gets may be tested, so the tests must be known first.
Routine WelcomeBackService::Consume(int64_t secondsAway) {
  LogManager::LogInfo(LogTag::WelcomeBack,
                      "Welcome back is consume started. Waiting for ab test consumption. Duration: {0} seconds",
                      secondsAway);
  if (!AbTestService::Instance().HasConsumedAbTests())
    co_await Until([] { return AbTestService::Instance().HasConsumedAbTests(); });
  _hasConsumedWelcomeBack = true;
  // PENDING(analytics): the event of a welcome, with the times of the server's answer and the test's ids
  const auto& tests = WelcomeBackAbService::Instance();
  const auto* datum = tests.TryGetEligibleWelcomeBackDatum(secondsAway);
  if (!datum || InventoryService::Instance().CurrentLevel() < LevelDependencies::WelcomeBack) co_return;
  tests.ConsumeWelcomeBackLevelModificationData(*datum);
  LogManager::LogInfo(LogTag::WelcomeBack, "Welcome back level modification data is consumed.");
  // PENDING(mainscene): where datum->IsAnyRewardAvailable(), a WelcomeBackRewardFlowTask
}

bool WelcomeBackService::ShouldWaitForWelcomeBackToBeConsumed() const {
  if (_hasConsumedWelcomeBack || !NetworkUtils::IsThereConnection() || UserService::Instance().UserId() == 0)
    return false;
  const auto away = GeneralDao::Instance().TimeSpanSinceLastLaunch();
  return !away || *away >= std::chrono::days(12);
}
Routine WelcomeBackService::TryWaitUntilWelcomeBackConsumedTask() {
  if (!ShouldWaitForWelcomeBackToBeConsumed()) co_return;
  const double end = Clock::Instance().GameTime() + 3;
  co_await Until([this, end] { return _hasConsumedWelcomeBack || Clock::Instance().GameTime() > end; });
  if (!_hasConsumedWelcomeBack)
    LogManager::LogWarning(LogTag::WelcomeBack, "Timeout reached while waiting for WelcomeBack.");
}
}  // namespace game
