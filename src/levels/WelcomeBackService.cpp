#include "levels/WelcomeBackService.h"

#include "abtest/AbTestService.h"
#include "abtest/services/WelcomeBackAbService.h"
#include "analytics/GameAnalytics.h"
#include "backend/GameBackendService.h"
#include "database/dao/AbTestDaos.h"
#include "database/dao/GeneralDao.h"
#include "engine/core/Clock.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/logging/LogManager.h"
#include "levels/WelcomeBackCommands.h"
#include "levels/session/LevelDependencies.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "system/DeviceUtils.h"

namespace game {
void WelcomeBackService::Initialize() {
  ControllerInjectorBase::Initialize();
  SendGetWelcomeBackInfoCommand();
}

void WelcomeBackService::SendGetWelcomeBackInfoCommand() {
  _hasConsumedWelcomeBack = false;
  const auto consume = [this](Absence absence) {
    GameBackendService::Instance().Send(std::make_shared<ConsumeWelcomeBackCommand>(
        absence.Seconds, Callback<>{this, [this, absence] {
                                      ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope,
                                                                          Consume(absence));
                                    }}));
  };
  GameBackendService::Instance().Send(std::make_shared<GetWelcomeBackInfoCommand>(Callback<Absence>{this, consume}));
}

static void SendWelcomeBackConsumeData(const Absence& absence) {
  const auto [testId, variantId] =
      AbTestDao::Instance().GetAbTestIdAndVariantIdByAbType("welcome-back-v2", AbTestOrder::Oldest);
  const int64_t home = ApplicationStateService::Instance().FirstMainSceneOpenTimeInSeconds;
  GameAnalytics::Send(
      {.Name = "WelcomeBackConsume",
       .Text1 = testId,
       .Text2 = variantId,
       .Data = JsonBaseWithLevelInfoData().Add(
           "welcome_back_consume",
           Payload()
               .Add("leave_ping_time", absence.LeavePingTime)
               .Add("comeback_ping_time", absence.ComebackPingTime)
               .Add("max_offline_time", absence.Seconds)
               .Add("trigger_duration", home ? TimeService::Instance().CurrentTimeInSeconds() - home : 0))});
}

// What he gets may be tested, so the tests must be known first.
Routine WelcomeBackService::Consume(Absence absence) {
  LogManager::LogInfo(LogTag::WelcomeBack,
                      "Welcome back is consume started. Waiting for ab test consumption. Duration: {0} seconds",
                      absence.Seconds);
  if (!AbTestService::Instance().HasConsumedAbTests())
    co_await Until([] { return AbTestService::Instance().HasConsumedAbTests(); });
  _hasConsumedWelcomeBack = true;
  SendWelcomeBackConsumeData(absence);
  const auto& tests = WelcomeBackAbService::Instance();
  const auto* datum = tests.TryGetEligibleWelcomeBackDatum(absence.Seconds);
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
