// What the team battle pays: the steps of the player's own road, and the ranks of his team and of himself.
#include <algorithm>

#include "backend/GameBackendService.h"
#include "events/AnswerStatus.h"
#include "events/teambattle/TeamBattleAnalytics.h"
#include "events/teambattle/TeamBattleCommands.h"
#include "events/teambattle/TeamBattleEventService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "player/RewardUtils.h"

namespace game {
using enum TeamBattleState;

int TeamBattleEventService::CompletedSteps() const {
  return Road() ? Road()->CompletedSteps(UserProgress()) : 0;
}
std::vector<RewardData> TeamBattleEventService::RewardsOfSteps(int from, int to) const {
  std::vector<RewardData> rewards;
  if (!Road()) return rewards;
  const auto steps = Road()->Steps();
  for (int i = from; i < std::min(to, int(steps.size())); ++i)
    rewards.insert(rewards.end(), steps[size_t(i)].Rewards.begin(), steps[size_t(i)].Rewards.end());
  return RewardUtils::AggregateRewardDataList(rewards);
}
std::vector<RewardData> TeamBattleEventService::StepRewards() const {
  return RewardsOfSteps(ClaimedSteps(), CompletedSteps());
}
bool TeamBattleEventService::ShouldRestoreSteps() const {
  const TeamBattleState state = State();
  const bool isOutside = state == WaitingForTeamJoin || state == WaitingForTeamEventJoin || state == Restrained ||
                         state == ShowRestrainedResult || state == WaitingForRewardRestoration;
  return isOutside && !StepRewards().empty();
}

bool TeamBattleEventService::TryClaimSteps(Callback<> onSuccess, Callback<> onFail) {
  const int completed = CompletedSteps();
  if (completed <= ClaimedSteps()) return false;
  const int eventId = CurrentEventId();
  if (GameBackendService::IsThereServer())  // otherwise it never leaves the phone
    for (int step = ClaimedSteps(); step < completed; ++step) StepClaim(eventId, step).Note();
  SendClaim({CurrentMeta()->AreRankRewardsClaimed, completed == Road()->StepCount(), completed}, std::move(onSuccess),
            std::move(onFail));
  return true;
}
void TeamBattleEventService::ClaimRanks(Callback<const RankPrizes&> onSuccess, Callback<> onFail) {
  if (!IsResultDue()) return onFail();
  const int eventId = CurrentEventId();
  if (HasRightToRankRewards() && GameBackendService::IsThereServer()) {
    RankClaim(eventId, ForTeam).Note();
    RankClaim(eventId, ForPlayer).Note();
  }
  const auto show = [this, onSuccess] {
    if (auto* displays = MenuDisplayService::Find()) displays->TryDeRegisterDisplay(DisplayType::TeamBattle);
    ChooseEvent();
    const RankPrizes prizes = TakePaidRanks();
    onSuccess(prizes);
  };
  const int completed = CompletedSteps();
  SendClaim({true, ClaimedSteps() >= Road()->StepCount(), completed}, {this, show}, std::move(onFail));
}
void TeamBattleEventService::SendClaim(const TeamBattleClaim& claim, Callback<> onSuccess, Callback<> onFail) {
  const auto take = [this, eventId = CurrentEventId(), onSuccess,
                     onFail](const pb::SetTeamBattleClaimResponseMessage& answer) {
    _matchId = answer.matchid();
    const auto status = ReadStatus<TeamBattleStatus>(
        LogTag::TeamBattle, "team battle set claim", answer.status(),
        {TeamBattleStatus::Success, TeamBattleStatus::Refused, TeamBattleStatus::Refused, TeamBattleStatus::NeedSync,
         TeamBattleStatus::NeedEventFullSync, TeamBattleStatus::Refused});
    if (Take(status, answer.has_infometa() ? &answer.infometa() : nullptr, answer.syncid())) return onSuccess();
    // Its record shows what it has marked. Without one the claims wait for the next.
    const bool isKnown = status != TeamBattleStatus::Refused && answer.infometa().eventid() == eventId;
    if (isKnown) ForgetClaims(eventId);
    onFail();
  };
  GameBackendService::Instance().Send(std::make_shared<SetTeamBattleClaimCommand>(
      CurrentEventId(), claim, SetTeamBattleClaimCommand::Reply(this, take), onFail));
}
void TeamBattleEventService::ForgetClaims(int eventId) {
  const auto meta = TeamBattleMetaDao::Instance().GetMetaEntity(eventId);
  if (!meta || !Road()) return;
  for (int step = meta->LastClaimedMarathonStep; step < Road()->StepCount(); ++step) StepClaim(eventId, step).Forget();
  if (meta->AreRankRewardsClaimed) return;
  RankClaim(eventId, ForTeam).Forget();
  RankClaim(eventId, ForPlayer).Forget();
}

// Grants each step that was noted and that the server shows as claimed. Another device may have claimed the others.
void TeamBattleEventService::PaySteps(const Meta& meta, int upToStep) {
  const Row event = TeamBattleEventDao::Instance().FindByPrimaryKey(meta->Id);
  const auto* road = event->Data.As<TeamBattleEventData>().Road(meta->Segment);
  const int first = std::exchange(meta->LastClaimedMarathonStep, upToStep);
  if (!road) return;
  const bool isSeen = MainSceneUI::Find();
  const ClaimRules rules{.Reason = ClaimReason{"TeamBattlePersonalRewardClaim", upToStep + 1},
                         .IsSeenArriving = isSeen};
  const auto steps = road->Steps();
  std::vector<RewardData> paid;
  for (int i = first; i < std::min(upToStep, int(steps.size())); ++i) {
    const auto& rewards = steps[size_t(i)].Rewards;
    if (StepClaim(meta->Id, i).TryGrant(rewards, [] {}, rules)) paid.insert(paid.end(), rewards.begin(), rewards.end());
  }
  if (paid.empty()) return;
  if (isSeen) _paidStepRewards.insert(_paidStepRewards.end(), paid.begin(), paid.end());
  GameAnalytics::SendTeamBattleClaimData(_matchId, RewardUtils::AggregateRewardDataList(paid), {});
}

bool TeamBattleEventService::HasRightToRankRewards() const {
  return State() == ShowResult && UserProgress() > 0;
}
TeamBattleEventService::RankPrizes TeamBattleEventService::DuePrizes() const {
  const auto* event = CurrentEventData();
  if (!event) return {};
  return {.TeamRank = TeamRank(),
          .PlayerRank = PlayerRank(),
          .Chest = event->ChestOf(TeamRank()),
          .ForTeam = event->TeamRankRewards(TeamRank()),
          .ForPlayer = event->PlayerRankRewards(PlayerRank())};
}
// The ranks must be known. Until they are, the claim stays noted and the record open.
void TeamBattleEventService::PayRanks(const Meta& meta) {
  const ServerClaim forTeam = RankClaim(meta->Id, ForTeam), forPlayer = RankClaim(meta->Id, ForPlayer);
  const bool isDue = forTeam.IsNoted() || forPlayer.IsNoted();
  if (isDue && (CurrentEventId() != meta->Id || !OwnStandings())) return;
  meta->AreRankRewardsClaimed = true;
  if (!isDue) return;
  RankPrizes prizes = DuePrizes();
  const bool isSeen = MainSceneUI::Find();
  const auto grant = [isSeen](const ServerClaim& claim, std::vector<RewardData>& rewards, const char* reason,
                              int rank) {
    if (!claim.TryGrant(rewards, [] {}, {.Reason = ClaimReason{reason, rank}, .IsSeenArriving = isSeen}))
      rewards.clear();
  };
  grant(forTeam, prizes.ForTeam, "TeamBattleTeamRankClaim", prizes.TeamRank);
  grant(forPlayer, prizes.ForPlayer, "TeamBattlePersonalRankClaim", prizes.PlayerRank);
  GameAnalytics::SendTeamBattleClaimData(_matchId, {}, prizes);
  if (isSeen) _paidRanks = std::move(prizes);
}
}  // namespace game
