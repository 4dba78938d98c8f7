/*
 * Asks the server for an absence, stores it, tells the server that the player is welcomed, and
 * gives the gifts in Consume. SecondsToWelcome carries the state between these steps and across
 * restarts: above 0 the gifts are still owed, at 0 there is nothing to give. _isSettled lives in
 * memory only and tells the start of the game that it need not wait any longer. That wait is
 * limited, and the gifts do not depend on it.
 */
#include "levels/WelcomeBackService.h"

#include "abtest/AbTestService.h"
#include "abtest/services/WelcomeBackAbService.h"
#include "analytics/GameAnalytics.h"
#include "backend/GameBackendService.h"
#include "database/UserProperty.h"
#include "database/dao/AbTestDaos.h"
#include "database/dao/GeneralDao.h"
#include "engine/core/Clock.h"
#include "events/crownrush/CrownRushEventService.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/logging/LogManager.h"
#include "levels/WelcomeBackCommands.h"
#include "levels/session/LevelDependencies.h"
#include "mainscene/MainSceneTutorialService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"
#include "player/UserService.h"
#include "superball/SuperBallService.h"
#include "system/DeviceUtils.h"

namespace game {
// How long the player was away; 0 once he has received his gifts.
static constexpr UserProperty<int64_t> SecondsToWelcome{"welcome_back_seconds"};
// The pings before and after the absence, for analytics.
static constexpr UserProperty<int64_t> LeavePingTime{"welcome_back_leave_ping"};
static constexpr UserProperty<int64_t> ComebackPingTime{"welcome_back_comeback_ping"};

void WelcomeBackService::Initialize() {
  ControllerInjectorBase::Initialize();
  SendGetWelcomeBackInfoCommand();
}

// The game may end after the server has noted the welcome and before the player has his gifts. SecondsToWelcome is
// stored for that case: at the next start the server reports no absence, and the gifts are given then.
void WelcomeBackService::SendGetWelcomeBackInfoCommand() {
  // Each request opens the question again, so a wait that begins after a full sync is for the new
  // answer.
  _isSettled = false;
  // Consume may have to wait for the tests, so it runs as a task of its own and not inside the
  // reply.
  const auto consume = [this] { ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, Consume()); };
  // Without the stored seconds, a later answer cannot lead to gifts on this device for an absence
  // that was refused. A failure other than a missing connection calls neither callback: the
  // seconds stay stored, and a later answer without an absence then starts Consume.
  const auto refused = [this] {
    SecondsToWelcome.Set(0);
    _isSettled = true;
  };
  const auto answered = [this, consume, refused](Absence absence) {
    if (absence.Seconds > 0) {
      // All three values are written before the request goes out, because Consume gets no absence
      // passed and reads them from here.
      LeavePingTime.Set(absence.LeavePingTime);
      ComebackPingTime.Set(absence.ComebackPingTime);
      SecondsToWelcome.Set(absence.Seconds);
      GameBackendService::Instance().Send(std::make_shared<ConsumeWelcomeBackCommand>(
          absence.Seconds, Callback<>{this, consume}, Callback<>{this, refused}));
    } else if (SecondsToWelcome() > 0) {
      consume();
    } else {
      _isSettled = true;
    }
  };
  const auto failed = [this] { _isSettled = true; };  // the gifts wait for an answer, but the game does not
  GameBackendService::Instance().Send(
      std::make_shared<GetWelcomeBackInfoCommand>(Callback<Absence>{this, answered}, Callback<>{this, failed}));
}

static void SendWelcomeBackConsumeData(int64_t secondsAway) {
  const auto [testId, variantId] =
      AbTestDao::Instance().GetAbTestIdAndVariantIdByAbType("welcome-back-v2", AbTestOrder::Oldest);
  // With 0 here the duration sent is 0 too, not the whole clock time. Otherwise it is the time
  // since then: 1000 and a current time of 1012 give 12.
  const int64_t home = ApplicationStateService::Instance().FirstMainSceneOpenTimeInSeconds;
  GameAnalytics::Send(
      {.Name = "WelcomeBackConsume",
       .Text1 = testId,
       .Text2 = variantId,
       .Data = JsonBaseWithLevelInfoData().Add(
           "welcome_back_consume",
           Payload()
               .Add("leave_ping_time", LeavePingTime())
               .Add("comeback_ping_time", ComebackPingTime())
               .Add("max_offline_time", secondsAway)
               .Add("trigger_duration", home ? TimeService::Instance().CurrentTimeInSeconds() - home : 0))});
}

static void LogFeature(const char* feature, bool isAvailable) {
  LogManager::LogInfo(LogTag::WelcomeBack, "{} is {}", feature,
                      isAvailable ? "activated as a welcome back reward." : "not available yet, skipping reward.");
}
static void ActivateChiefsTool() {
  auto& crown = CrownRushEventService::Instance();
  const bool isAvailable = crown.IsLevelRequirementHasPassed();
  if (isAvailable) crown.ForceSetStage(CrownRushEventService::MaxStage);
  LogFeature("Chief's Tool", isAvailable);
}
static void ActivateSuperBall() {
  auto& ball = SuperBallService::Instance();
  // Activates first and asks afterwards, so the log tells whether it took effect. The Chief's Tool
  // is the other way round: there the level requirement decides whether anything is activated.
  ball.ForceActivate();
  LogFeature("Super Ball", ball.IsOpenAndAvailable());
}

// Waits for the tests of the server, because they may change what the player gets.
Routine WelcomeBackService::Consume() {
  LogManager::LogInfo(LogTag::WelcomeBack,
                      "Welcome back is consume started. Waiting for ab test consumption. Duration: {0} seconds",
                      SecondsToWelcome());
  if (!AbTestService::Instance().HasConsumedAbTests())
    co_await Until([] { return AbTestService::Instance().HasConsumedAbTests(); });
  // No co_await follows, so the rest runs in one go, and the next task that gets here finds the
  // seconds already dealt with.
  _isSettled = true;
  // Read after the wait, not before it: if two tasks have waited side by side, the second must see
  // the 0 that the first has set.
  const int64_t secondsAway = SecondsToWelcome();
  if (secondsAway == 0) co_return;  // another task that waited for the tests has given the gifts already
  // Sent even if the checks below find that there are no gifts for this player.
  SendWelcomeBackConsumeData(secondsAway);
  const auto& tests = WelcomeBackAbService::Instance();
  const auto* datum = tests.TryGetEligibleWelcomeBackDatum(secondsAway);
  // With no fitting gifts, or at too low a level, the absence counts as dealt with. If the seconds
  // stayed, each later start would try again.
  if (!datum || InventoryService::Instance().CurrentLevel() < LevelDependencies::WelcomeBack) {
    SecondsToWelcome.Set(0);
    co_return;
  }
  // Clears the seconds together with the other effects of the welcome, so that a repeated Consume
  // gives nothing. It refers to locals of this routine, so it must not be called after the routine
  // has ended.
  const auto mark = [&] {
    SecondsToWelcome.Set(0);
    tests.ConsumeWelcomeBackLevelModificationData(*datum);
    if (datum->ActivateChiefsTool) ActivateChiefsTool();
    if (datum->ActivateSuperBall) ActivateSuperBall();
  };
  ClaimService::Instance().ClaimRewards(datum->RewardData, mark,
                                        {.Reason = ClaimReason{"WelcomeBack"}, .IsGivenOnce = true});
  LogManager::LogInfo(LogTag::WelcomeBack, "Welcome back level modification data is consumed.");
  if (datum->ActivateSuperBall && SuperBallService::Instance().ShouldShowMainSceneTutorial()) {
    auto& lessons = MainSceneTutorialService::Instance();
    lessons.SetCanShowTutorial(true);
    lessons.TryRegisterEventTutorial();
  }
  // Without rewards there is no dialog to show, but the easier levels and the activations above
  // still count.
  if (datum->RewardData.empty()) co_return;
  // The rewards are copied into the callback, so it does not depend on this routine or on the
  // datum when the dialog's turn comes.
  const auto show = [rewards = datum->RewardData] {
    GenericRewardFlowController::Start("Dialogs/WelcomeBack/WelcomeBackRewardDialog",
                                       {.Rewards = rewards, .Claim = "WelcomeBack", .ShouldAddDelayedRewards = true});
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::WelcomeBackReward, show,
                           {.Turn = {.CanRunAfterPrelevelDialog = false, .CanRunAfterPackJourneyUnlockDialog = false}});
}

bool WelcomeBackService::ShouldWaitForWelcomeBackToBeConsumed() const {
  if (_isSettled || !NetworkUtils::IsThereConnection() || UserService::Instance().UserId() == 0) return false;
  // An unknown last launch counts as a long absence. Exactly 12 days are enough to wait, 11 are
  // not; after a shorter absence the game starts at once, and gifts may still come with the
  // answer.
  const auto away = GeneralDao::Instance().TimeSpanSinceLastLaunch();
  return !away || *away >= std::chrono::days(12);
}
Routine WelcomeBackService::TryWaitUntilWelcomeBackConsumedTask() {
  if (!ShouldWaitForWelcomeBackToBeConsumed()) co_return;
  // Begun at 10.5, the wait ends after 13.5 at the latest. A timeout ends only the waiting: an
  // answer that comes later is still handled by its callbacks.
  const double end = Clock::Instance().GameTime() + 3;
  co_await Until([this, end] { return _isSettled || Clock::Instance().GameTime() > end; });
  if (!_isSettled) LogManager::LogWarning(LogTag::WelcomeBack, "Timeout reached while waiting for WelcomeBack.");
}
}  // namespace game
