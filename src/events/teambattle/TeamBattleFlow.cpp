#include "events/teambattle/TeamBattleFlow.h"

#include "collection/sets/Celebrations.h"
#include "events/rewards/PersonalRoadDialog.h"
#include "events/standings/RankRewards.h"
#include "events/teambattle/TeamBattleAnalytics.h"
#include "events/teambattle/TeamBattleInfoDialog.h"
#include "events/teambattle/TeamBattleJoinDialog.h"
#include "events/teambattle/TeamBattleResultDialog.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "mainscene/flow/EventProgressFlowTask.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/rewards/GenericRewardFlowController.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "player/RewardUtils.h"
#include "system/DeviceUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/LoadingDialog.h"

namespace game {
using enum TeamBattleState;
using GameAnalytics::TeamBattleDialog;

static TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}

void TeamBattleFlow::RegisterProgress(int pieces) {
  std::make_shared<EventProgressFlowTask>(pieces, MainSceneFlowTaskOrder::TeamBattleProgress, DisplayType::TeamBattle)
      ->Register();
}
bool TeamBattleFlow::IsProgressWaiting() {
  return EventProgressFlowTask::IsWaiting(MainSceneFlowTaskOrder::TeamBattleProgress);
}
void TeamBattleFlow::RegisterDialogs() {
  const auto isJoinDue = [] {
    const TeamBattleState state = Battle().State();
    return state >= WaitingForTeamJoin && state <= Playing && !Battle().ShouldShowTutorial() &&
           Battle().CurrentEvent()->SeenState == IndicatorState::Shown;
  };
  const auto isInfoDue = [] {
    constexpr int many = 5;
    return Battle().State() == Playing && Battle().ClaimableStepCount() >= many;
  };
  const auto isResultDue = [] { return Battle().IsResultDue(); };
  const auto isBusy = [] { return Instance().IsBusy(); };
  const auto open = [] { Instance().OpenFromTile(); };
  if (isJoinDue()) {
    DialogFlowTask::Register(MainSceneFlowTaskOrder::TeamBattleJoin, open, {.IsAvailable = isJoinDue});
  } else if (Battle().IsResultDue()) {
    DialogFlowTask::Register(MainSceneFlowTaskOrder::TeamBattleResult, open,
                             {.Turn = {.DelayBeforeRunSeconds = 1}, .IsAvailable = isResultDue, .IsStillBusy = isBusy});
  } else if (isInfoDue()) {
    DialogFlowTask::Register(MainSceneFlowTaskOrder::TeamBattleInfo, open,
                             {.Turn = {.DelayBeforeRunSeconds = 1,
                                       .CanRunAfterPrelevelDialog = false,
                                       .CanRunAfterPackJourneyUnlockDialog = false},
                              .ShouldLockButtons = false,
                              .IsAvailable = isInfoDue});
  }
}
void TeamBattleFlow::TryRegisterRestoration() {
  const auto isDue = [] { return Battle().ShouldRestoreSteps(); };
  const auto isBusy = [] { return Instance().IsBusy(); };
  const auto restore = [] { Instance().Restore({}); };
  if (isDue())
    DialogFlowTask::Register(MainSceneFlowTaskOrder::TeamBattleRewardRestorationFlowTask, restore,
                             {.IsAvailable = isDue, .IsStillBusy = isBusy});
}

bool TeamBattleFlow::ShouldOpenJoin() {
  const TeamBattleState state = Battle().State();
  return (state >= WaitingForTeamJoin && state <= WaitingForTutorial) ||
         (state == Playing && Battle().CurrentEvent()->SeenState == IndicatorState::Shown);
}
void TeamBattleFlow::OpenFromTile() {
  if (!IsBusy()) Open(false);
}
void TeamBattleFlow::Open(bool isFromChat) {
  if (!NetworkUtils::IsThereConnection())
    return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
  // The rewards come first; after them this opens what the player wanted to see.
  if (Battle().ShouldRestoreSteps()) return Restore({this, [this, isFromChat] { Open(isFromChat); }});
  auto& dialogs = DialogService::Instance();
  if (ShouldOpenJoin()) {
    dialogs.OpenDialog<TeamBattleJoinDialog>("Dialogs/TeamBattle/TeamBattleJoinDialog");
    GameAnalytics::SendTeamBattleDialogOpenData(TeamBattleDialog::Join);
  } else if (Battle().IsResultDue()) {
    dialogs.OpenDialog<TeamBattleResultDialog>("Dialogs/TeamBattle/TeamBattleResultDialog");
    GameAnalytics::SendTeamBattleDialogOpenData(TeamBattleDialog::Result);
  } else if (const TeamBattleState state = Battle().State(); state == Playing || state == Restrained) {
    OpenInfo(isFromChat);
  } else if (!Battle().IsJoinTime()) {
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("cannot_join_event_last_hour"));
    Battle().Refresh();
  }
}
void TeamBattleFlow::OpenInfo(bool isFromChat) {
  DialogService::Instance().OpenDialog<TeamBattleInfoDialog>("Dialogs/TeamBattle/TeamBattleInfoDialog", isFromChat);
  GameAnalytics::SendTeamBattleDialogOpenData(TeamBattleDialog::Info);
}
// The event's dialogs open on the home page, where rewards are counted.
void TeamBattleFlow::OpenFromChat() {
  if (IsBusy()) return;
  MainSceneUI::Instance().ChangePage(Pages::HomePageIndex, false);
  Open(true);
}
void TeamBattleFlow::OpenRoad(bool isLesson) {
  const char* dialog = Battle().IsResultDue() ? "Dialogs/TeamBattle/TeamBattleRewardDialog_Finished"
                                              : "Dialogs/TeamBattle/TeamBattleRewardDialog";
  if (const auto* road = Battle().Road()) PersonalRoadDialog::Open(dialog, *road, Battle().ClaimedSteps(), isLesson);
}

void TeamBattleFlow::Restore(Callback<> onShown) {
  if (IsBusy() || !NetworkUtils::IsThereConnection()) return;
  constexpr float patience = 10;
  _waiting = &DialogService::Instance().CreateDialog<LoadingDialog>("Dialogs/TeamBattle/TeamBattleRestorationWaiting");
  _waiting->Show();
  const auto end = [this] {
    if (const auto waiting = std::exchange(_waiting, nullptr)) waiting->Close(false);
  };
  const auto show = [this, end, onShown] {
    end();
    Battle().OnProgressSeen();
    ShowSteps("Dialogs/TeamBattle/TeamBattleMarathonRewardRestorationDialog", true, onShown);
  };
  const Callback<> tell{_waiting.Get(), [end] {
    end();
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("internet_connection_required"));
  }};
  Sequence::Create(_waiting.Get()).Interval(patience).Call(tell);
  if (!Battle().TryClaimSteps({_waiting.Get(), show}, tell)) end();
}
void TeamBattleFlow::RegisterPaid() {
  DialogFlowTask::RegisterLate(MainSceneFlowTaskOrder::TeamBattleResult, [] { Instance().ShowPaid(); },
                               [] { return !Instance().IsBusy() && Battle().HasUnseenPrizes(); });
}
void TeamBattleFlow::ShowSteps(const char* dialog, bool isAlone, Callback<> onShown) {
  const auto rewards = RewardUtils::AggregateRewardDataList(Battle().TakePaidStepRewards());
  if (rewards.empty()) return onShown();
  _showing = GenericRewardFlowController::Start(dialog, {.Rewards = rewards,
                                                         .Claim = "TeamBattlePersonalRewardClaim",
                                                         .OnClaimed = std::move(onShown),
                                                         .HasCelebrations = isAlone});
}
void TeamBattleFlow::ShowRank(const std::string& dialog, int rank, const std::vector<RewardData>& rewards,
                              const char* claim, Callback<> onShown) {
  if (rewards.empty()) return onShown();
  auto& shown = DialogService::Instance().CreateDialog<RewardDialogBase>(dialog);
  shown.Initialize();
  shown.SetInfoText(RankRewardText(rank));
  _showing = GenericRewardFlowController::Start(
      shown, {.Rewards = rewards, .Claim = claim, .OnClaimed = std::move(onShown), .HasCelebrations = false});
}
void TeamBattleFlow::ShowPaid() {
  if (!Battle().HasUnseenPrizes()) return;  // the cards of other prizes may still have to be shown
  const auto prizes = Battle().TakePaidRanks();
  const Callback<> showOwnRank{this, [this, prizes] {
    ShowRank("Dialogs/TeamBattle/TeamBattlePersonalRankRewardDialog", prizes.PlayerRank, prizes.ForPlayer,
             "TeamBattlePersonalRankClaim", [] { Celebrations::Register(); });
  }};
  const Callback<> showSteps{this, [this, showOwnRank] {
    ShowSteps("Dialogs/TeamBattle/TeamBattleMarathonRewardClaimDialog", false, showOwnRank);
  }};
  constexpr const char* dialogs[] = {"TeamBattleCoinRewardDialog", "TeamBattleChestRewardDialog1",
                                     "TeamBattleChestRewardDialog2", "TeamBattleChestRewardDialog3"};
  ShowRank(std::string("Dialogs/TeamBattle/") + dialogs[prizes.Chest + 1], prizes.TeamRank, prizes.ForTeam,
           "TeamBattleTeamRankClaim", showSteps);
}
}  // namespace game
