/*
 * Opens the event's dialogs on the home screen and claims what is left in one coroutine. The
 * registering functions queue a dialog together with the condition for its turn, while the tile
 * and the chat open one at once. ClaimAll starts RunClaims, which waits for the server's answer to
 * each chest, shows the rewards, does the same for the rank prize and then finishes the event.
 * IsClaiming() covers both the claiming and the showing, and the queued info and result dialogs
 * use it as their sign of being busy.
 */
#include "events/teamchest/TeamChestFlow.h"

#include "events/standings/RankRewards.h"
#include "events/teamchest/TeamChestEventService.h"
#include "events/teamchest/TeamChestInfoDialog.h"
#include "events/teamchest/TeamChestJoinDialog.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "player/RewardUtils.h"
#include "system/DeviceUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
using enum TeamChestState;

static TeamChestEventService& Chest() {
  return TeamChestEventService::Instance();
}
static constexpr const char* Claims = "TeamGoalRewardClaim";

void TeamChestFlow::RegisterProgress(int balls) {
  std::make_shared<EventProgressFlowTask>(balls, MainSceneFlowTaskOrder::TeamChestProgress, DisplayType::TeamChest)
      ->Register();
}
bool TeamChestFlow::IsProgressWaiting() {
  return EventProgressFlowTask::IsWaiting(MainSceneFlowTaskOrder::TeamChestProgress);
}
void TeamChestFlow::TryRegisterJoin() {
  const auto isDue = [] { return Chest().ShouldShowJoinDialog(); };
  const auto isPageMoving = [] { return MainSceneUI::Instance().Pages().IsInTransition(); };
  const auto open = [] { OpenJoin(false); };
  // The test is made now and handed over as IsAvailable too, since the player may open the dialog
  // from the tile before its turn comes.
  if (isDue())
    DialogFlowTask::Register(
        MainSceneFlowTaskOrder::TeamChestJoin, open,
        {.Turn = {.CanRunAfterPackJourneyUnlockDialog = false}, .IsAvailable = isDue, .IsStillBusy = isPageMoving});
}
void TeamChestFlow::TryRegisterInfo() {
  if (!Chest().ShouldShowInfoByItself()) return;
  DialogFlowTask::Register(MainSceneFlowTaskOrder::TeamChestInfo, OpenInfo,
                           {.Turn = {.DelayBeforeRunSeconds = 1,
                                     .CanRunAfterPrelevelDialog = false,
                                     .CanRunAfterPackJourneyUnlockDialog = false},
                            .ShouldLockButtons = false,
                            .IsAvailable = [] { return Chest().ShouldShowInfoByItself(); },
                            .IsStillBusy = [] { return Instance().IsClaiming(); }});
}
void TeamChestFlow::TryRegisterResult() {
  const auto isDue = [] {
    // A goal reached early also gives WaitingForClaim, so the time is checked as well: the result
    // is not registered while the event still has long to run.
    return Chest().State() == WaitingForClaim && Chest().RemainingTime() < 1 && NetworkUtils::IsThereConnection();
  };
  if (!isDue()) return;
  DialogFlowTask::Register(MainSceneFlowTaskOrder::TeamChestResult, OpenInfo,
                           {.IsAvailable = isDue, .IsStillBusy = [] { return Instance().IsClaiming(); }});
}

void TeamChestFlow::RegisterPaid() {
  // RunClaims shows its rewards itself, so this stays back while it is running, and it has nothing
  // to do once the list has been taken.
  DialogFlowTask::RegisterLate(MainSceneFlowTaskOrder::TeamChestResult, [] { Instance().ShowPaid(); },
                               [] { return !Instance().IsClaiming() && Chest().HasUnseenRewards(); });
}

void TeamChestFlow::OpenFromTile(bool isAfterTutorial) {
  const TeamChestState state = Chest().State();
  // State() does not look at the time for a player without a team, so an event that has ended is
  // caught here.
  if (state == WaitingForTeamJoin && Chest().RemainingTime() < 0)
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("event_finished"));
  // After the tutorial the join dialog opens even if the player has seen it before.
  if (isAfterTutorial || state == WaitingForTeamJoin || Chest().ShouldShowJoinDialog()) return OpenJoin(false);
  OpenInfo();
}
// The event's dialogs open on the home page, where rewards are counted.
void TeamChestFlow::OpenFromChat() {
  MainSceneUI::Instance().ChangePage(Pages::HomePageIndex, false);
  Chest().ShouldShowJoinDialog() ? OpenJoin(true) : OpenInfo();
}
void TeamChestFlow::OpenJoin(bool isFromChat) {
  DialogService::Instance().OpenDialog<TeamChestJoinDialog>("Dialogs/TeamChest/TeamChestJoinDialog", isFromChat);
}
void TeamChestFlow::OpenInfo() {
  if (Instance()._claiming.IsRunning()) return;  // a second dialog would wait for claims of its own for ever
  if (!NetworkUtils::IsThereConnection())
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
  DialogService::Instance().OpenDialog<TeamChestInfoDialog>("Dialogs/TeamChest/TeamChestInfoDialog");
}

void TeamChestFlow::ShowPaid() {
  // Taking the rewards empties the service's list, so a second call shows nothing. If the list is
  // empty, `_showing` is left as it was.
  const auto rewards = RewardUtils::AggregateRewardDataList(Chest().TakeUnseenRewards());
  if (!rewards.empty())
    _showing = GenericRewardFlowController::Start("Dialogs/TeamChest/TeamChestRewardClaimDialog",
                                                  {.Rewards = rewards, .Claim = Claims});
}

void TeamChestFlow::ClaimAll(Callback<> onChestsClaimed, Callback<> onFail) {
  // While claims are running a further call is dropped, and neither of its callbacks is ever
  // called.
  if (!_claiming.IsRunning())
    _claiming = ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope,
                                                    RunClaims(std::move(onChestsClaimed), std::move(onFail)));
}
// Claims one chest after the other. If one is refused, the rest waits for the next time.
Routine TeamChestFlow::RunClaims(Callback<> onChestsClaimed, Callback<> onFail) {
  // Both holds live in the coroutine's frame and end with it, at each co_return as well as at the
  // end. They must span the waiting, or other buttons and flow tasks could come in between two
  // claims.
  const auto buttons = MainSceneStateService::Instance().HoldAllButtons();
  const auto lane = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).ConsumeLock.Hold();
  // The list is made once, before the first claim, so chests that drop out of OpenChests() as they
  // are claimed do not disturb the loop. If it is empty, the flow goes straight on to the rank
  // prize.
  for (const int chest : Chest().OpenChests()) {
    co_await Claim(chest, true);
    // Claim returns only when the answer is there, so the optional has a value here.
    if (!*_isClaimed) {
      onFail();
      co_return;
    }
  }
  onChestsClaimed();
  // This only starts the dialog; the loop below waits until it has closed, so that the rank prize
  // does not open on top of it.
  ShowPaid();
  while (_showing.IsRunning()) co_await NextFrame();
  // Read before the claim is awaited, because the service's rank may change meanwhile (ChooseEvent
  // sets it to 0) and the text must name the rank that was paid.
  const int rank = Chest().PlayerRank();
  if (!Chest().RankRewards().empty()) {
    co_await Claim(TeamChestEventService::RankPrize, Chest().RemainingTime() <= 0);
    // Neither callback is called here: the chests are already claimed and shown. Finish() is
    // skipped, so the event stays open and the prize can be claimed another time.
    if (!*_isClaimed) co_return;
    if (const auto rewards = Chest().TakeUnseenRewards(); !rewards.empty()) {
      auto& dialog =
          DialogService::Instance().CreateDialog<RewardDialogBase>("Dialogs/TeamChest/TeamChestRankRewardDialog");
      dialog.Initialize();
      dialog.SetInfoText(RankRewardText(rank));
      _showing = GenericRewardFlowController::Start(dialog, {.Rewards = rewards, .Claim = Claims});
      while (_showing.IsRunning()) co_await NextFrame();
    }
  }
  // Reached only if no claim was refused; having had nothing to claim counts as well.
  Chest().Finish();
}
Routine TeamChestFlow::Claim(int claim, bool isForced) {
  // Has to be emptied before the request: a callback may come during the call itself, and a later
  // reset would wipe out its answer and leave the loop waiting for ever.
  _isClaimed.reset();
  Chest().Claim(claim, isForced, {this, [this] { _isClaimed = true; }}, {this, [this] { _isClaimed = false; }});
  while (!_isClaimed) co_await NextFrame();
}
}  // namespace game
