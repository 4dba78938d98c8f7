// What the team chest tells the server and hears from it, and what it pays.
#include <TeamChest/teamChestInfoMeta.pb.h>

#include <algorithm>

#include "analytics/attribution/AppsFlyerService.h"
#include "backend/GameBackendService.h"
#include "events/teamchest/TeamChestAnalytics.h"
#include "events/teamchest/TeamChestCommands.h"
#include "events/teamchest/TeamChestEventService.h"
#include "events/teamchest/TeamChestFlow.h"
#include "foundation/logging/LogManager.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "player/UserService.h"
#include "social/teams/SocialService.h"

namespace game {
using enum TeamChestState;

// Balls of which the server has not heard are told first, so that its answer has them.
CommandList TeamChestEventService::InfoCommands(Callback<> onSuccess, Callback<> onFail) {
  const int eventId = CurrentEventId();
  CommandList commands;
  if (CurrentMeta()->SyncState == SyncState::NeedSync && RemainingTime() > 0) commands.push_back(ProgressCommand());
  const auto take = [this, eventId, onSuccess](const Answer& answer) {
    OnInfoReceived(eventId, answer);
    onSuccess();
  };
  commands.push_back(std::make_shared<GetTeamChestInfoCommand>(eventId, GetTeamChestInfoCommand::Success(this, take),
                                                               std::move(onFail)));
  return commands;
}
void TeamChestEventService::AskForInfo(Callback<> onSuccess, Callback<> onFail) {
  GameBackendService::Instance().Send(InfoCommands(std::move(onSuccess), std::move(onFail)));
}

void TeamChestEventService::OnInfoReceived(int eventId, const Answer& answer) {
  const Meta meta = CurrentMeta();
  if (!meta || meta->Id != eventId) return;
  const int64_t userId = UserService::Instance().UserId(), teamId = SocialService::Instance().TeamId();
  const int untold = meta->SyncState == SyncState::NeedSync ? meta->PlayerProgress : 0;
  _isWaitingForNewTeam = false;
  if (answer.has_infometa()) {
    _members = TeamMembers(answer.infometa().chestmembers());
    _membersTime = TimeService::Instance().CurrentTimeInSeconds();
  }
  TeamChestMetaDao::Instance().Write([&] {
    meta->UpdateDataWithInfoMeta(TeamChestEventState(answer.eventstate()),
                                 answer.has_infometa() ? &answer.infometa() : nullptr, answer.userclaimstate(),
                                 answer.contributedteamid(), answer.iswaitingfortutorial(), RemainingTime() <= 0,
                                 userId, teamId);
    // The server may have answered before it heard of the last level.
    if (!IsRestrained()) meta->PlayerProgress = std::max(meta->PlayerProgress, untold);
    const auto isNew = [meta](int target) {
      return target > meta->LastSeenTeamProgress && target <= meta->TeamProgress;
    };
    const auto* segment = Segment();
    const bool isChestNew = segment && std::ranges::any_of(segment->Targets(), isNew);
    meta->ShouldShowDialogAutomatically = teamId != 0 && (meta->ShouldShowDialogAutomatically || isChestNew);
    for (int claim = 0; claim <= RankPrize; ++claim)
      if (ClaimOf(eventId, claim).IsPaid()) meta->SetRewardAsClaimed(claim);  // even if the server has forgotten it
    TeamChestMetaDao::Instance().UpdateEntity(meta);
  });
  _playerRank = _members.RankOf(userId);
  for (int claim = 0; claim <= RankPrize; ++claim) {
    const ServerClaim note = ClaimOf(eventId, claim);
    if (!IsClaimed(claim) || !note.IsNoted()) continue;
    if (note.IsFirstTry())
      note.Forget();                                 // another device was faster
    else if (claim != RankPrize || _playerRank > 0)  // until the rank is known, its prize waits
      Pay(meta, claim, _playerRank, true);           // the claim's own answer got lost
  }
  OnCurrentEventChanged();
  TeamChestFlow::TryRegisterInfo();
}
void TeamChestEventService::GetMembers(Callback<const TeamMembers&> onReceived, Callback<> onFail) {
  constexpr int freshFor = 10;
  const auto show = [this, onReceived] {
    const TeamMembers members = _members;
    onReceived(members);
  };
  if (!CurrentMeta()) return onFail();
  if (_membersTime + freshFor >= TimeService::Instance().CurrentTimeInSeconds()) return show();
  AskForInfo({this, show}, std::move(onFail));
}

void TeamChestEventService::AddProgress(int balls) {
  const Meta meta = CurrentMeta();
  LogManager::LogInfo(LogTag::TeamChest, "Team Chest | Progress: {0} -> {1}", meta->PlayerProgress,
                      meta->PlayerProgress + balls);
  meta->PlayerProgress += balls;
  meta->SyncState = SyncState::NeedSync;
  const bool isFirst = meta->State == TeamChestEventState::WaitingForFirstContribution;
  if (isFirst) {
    meta->State = TeamChestEventState::Playing;
    meta->ContributedTeamId = SocialService::Instance().TeamId();
  }
  Store(meta);
  if (isFirst) GameAnalytics::SendTeamChestEnterData();
  TeamChestFlow::RegisterProgress(balls);
  GameBackendService::Instance().Send(ProgressCommand());
}
// The player may have won more balls since this was sent: only an answer to the present number settles the progress.
std::shared_ptr<Command> TeamChestEventService::ProgressCommand() {
  const Meta meta = CurrentMeta();
  const auto take = [meta](int told) {
    if (meta->PlayerProgress != told) return;
    meta->SyncState = SyncState::Synced;
    TeamChestMetaDao::Instance().UpdateEntity(meta);
  };
  return std::make_shared<SyncTeamChestProgressCommand>(meta->Id, meta->PlayerProgress, IsLessonWaiting(*meta),
                                                        Callback<int>(this, take));
}

std::vector<RewardData> TeamChestEventService::RankRewards() const {
  const bool isDue = Segment() && PlayerProgress() != 0 && State() >= Playing && !IsClaimed(RankPrize);
  return isDue ? Segment()->RankRewards(_playerRank) : std::vector<RewardData>();
}
void TeamChestEventService::Claim(int claim, bool isForced, Callback<> onSuccess, Callback<> onFail) {
  const Meta meta = CurrentMeta();
  if (!meta) return onFail();
  const ServerClaim note = ClaimOf(meta->Id, claim);
  note.Ask();
  const auto take = [=, this, rank = _playerRank](std::optional<TeamChestCommandStatus> status) {
    using enum TeamChestCommandStatus;
    // With these three, another device has got the reward, or nobody has. If no answer came, the server's next record
    // tells.
    note.OnEnded(status != AlreadyClaimed && status != Throttle && status != Error);
    if (status != Success && status != AlreadyClaimed) return onFail();
    Pay(meta, claim, rank, isForced);
    onSuccess();
  };
  GameBackendService::Instance().Send(std::make_shared<SyncTeamChestClaimCommand>(
      meta->Id, meta->ClaimState | 1 << claim, SyncTeamChestClaimCommand::Result(this, take)));
}
// Grants a noted claim, even if another event has become the current one meanwhile. What was paid before is only
// marked.
void TeamChestEventService::Pay(const Meta& meta, int claim, int rank, bool isForced) {
  const Row event = TeamChestEventDao::Instance().FindByPrimaryKey(meta->Id);
  const auto* segment = event ? event->Data.As<TeamChestEventData>().FindSegment(meta->Segment) : nullptr;
  const bool isChest = claim != RankPrize;
  const auto rewards = !segment                                    ? std::vector<RewardData>()
                       : !isChest                                  ? segment->RankRewards(rank)
                       : size_t(claim) < segment->Targets().size() ? segment->ChestRewards(claim)
                                                                   : std::vector<RewardData>();
  const auto mark = [&] {
    meta->SetRewardAsClaimed(claim);
    TeamChestMetaDao::Instance().UpdateEntity(meta);
  };
  const bool isSeen = MainSceneUI::Find();
  const ClaimRules rules{.Reason = ClaimReason{"TeamGoalRewardClaim", isChest ? claim + 1 : rank},
                         .IsSeenArriving = isSeen};
  if (!ClaimOf(meta->Id, claim).TryGrant(rewards, mark, rules)) return mark();
  if (isSeen && !rewards.empty()) {
    _unseenRewards.insert(_unseenRewards.end(), rewards.begin(), rewards.end());
    TeamChestFlow::RegisterPaid();
  }
  if (meta->Id != CurrentEventId()) return;
  GameAnalytics::SendTeamChestClaimData(claim, isForced, rewards);
  if (isChest && IsGoalReached() && OpenChests().empty())
    AppsFlyerService::Instance().SendEvent({.Name = "team_goal_complete"});
  OnCurrentEventChanged();
}
void TeamChestEventService::Finish() {
  const Meta meta = CurrentMeta();
  if (!meta) return;
  meta->State = TeamChestEventState::Completed;
  TeamChestMetaDao::Instance().UpdateEntity(meta);
  if (auto* displays = MenuDisplayService::Find()) displays->TryDeRegisterDisplay(DisplayType::TeamChest);
  ChooseEvent();
  OnCurrentEventChanged();
}
}  // namespace game
