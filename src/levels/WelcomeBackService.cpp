#include "levels/WelcomeBackService.h"

#include "abtest/AbTestService.h"
#include "abtest/services/WelcomeBackAbService.h"
#include "backend/GameBackendService.h"
#include "database/UserProperty.h"
#include "database/dao/GeneralDao.h"
#include "engine/core/Clock.h"
#include "events/crownrush/CrownRushEventService.h"
#include "foundation/logging/LogManager.h"
#include "levels/WelcomeBackCommands.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "superball/SuperBallService.h"
#include "system/DeviceUtils.h"

namespace game {
// How long the player was away, until he has what awaited him.
static constexpr UserProperty<int64_t> SecondsToWelcome{"welcome_back_seconds"};

void WelcomeBackService::Initialize() {
  ControllerInjectorBase::Initialize();
  SendGetWelcomeBackInfoCommand();
}

// The game may end between the answer to the second command and the gifts. What was noted then is given the next time,
// when the server has nothing to say.
void WelcomeBackService::SendGetWelcomeBackInfoCommand() {
  _hasConsumedWelcomeBack = false;
  const auto consume = [this] { ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, Consume()); };
  const auto answered = [this, consume](int64_t secondsAway) {
    if (secondsAway > 0) {
      SecondsToWelcome.Set(secondsAway);
      GameBackendService::Instance().Send(
          std::make_shared<ConsumeWelcomeBackCommand>(secondsAway, Callback<>{this, consume}));
    } else if (SecondsToWelcome() > 0) {
      consume();
    }
  };
  GameBackendService::Instance().Send(std::make_shared<GetWelcomeBackInfoCommand>(Callback<int64_t>{this, answered}));
}

// What he gets may be tested, so the tests must be known first.
Routine WelcomeBackService::Consume() {
  LogManager::LogInfo(LogTag::WelcomeBack,
                      "Welcome back is consume started. Waiting for ab test consumption. Duration: {0} seconds",
                      SecondsToWelcome());
  if (!AbTestService::Instance().HasConsumedAbTests())
    co_await Until([] { return AbTestService::Instance().HasConsumedAbTests(); });
  _hasConsumedWelcomeBack = true;
  const int64_t secondsAway = SecondsToWelcome();
  if (secondsAway == 0) co_return;  // two answers have waited for the tests
  // PENDING(analytics): the event of a welcome, with the times of the server's answer and the test's ids
  const auto& tests = WelcomeBackAbService::Instance();
  const auto* datum = tests.TryGetEligibleWelcomeBackDatum(secondsAway);
  if (!datum || InventoryService::Instance().CurrentLevel() < LevelDependencies::WelcomeBack) {
    SecondsToWelcome.Set(0);
    co_return;
  }
  const auto mark = [&] {
    SecondsToWelcome.Set(0);
    tests.ConsumeWelcomeBackLevelModificationData(*datum);
    if (auto& crown = CrownRushEventService::Instance();
        datum->ActivateChiefsTool && crown.IsLevelRequirementHasPassed())
      crown.ForceSetStage(CrownRushEventService::MaxStage);
    if (datum->ActivateSuperBall) SuperBallService::Instance().ForceActivate();
  };
  const auto packs =
      ClaimService::Instance().ClaimRewards(datum->RewardData, mark, {.Reason = ClaimReason{"WelcomeBack"}});
  LogManager::LogInfo(LogTag::WelcomeBack, "Welcome back level modification data is consumed.");
  if (datum->ActivateSuperBall && SuperBallService::Instance().ShouldShowMainSceneTutorial()) {
    auto& lessons = MainSceneTutorialService::Instance();
    lessons.SetCanShowTutorial(true);
    lessons.TryRegisterEventTutorial();
  }
  if (datum->RewardData.empty()) co_return;
  const auto show = [rewards = datum->RewardData, packs] {
    GenericRewardFlowController::Start("Dialogs/WelcomeBack/WelcomeBackRewardDialog",
                                       {.Rewards = rewards, .CardPackResults = packs, .ShouldAddDelayedRewards = true});
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::WelcomeBackReward, show,
                           {.Turn = {.CanRunAfterPrelevelDialog = false, .CanRunAfterPackJourneyUnlockDialog = false}});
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
