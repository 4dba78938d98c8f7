// What the team battle pays: the steps of the player's own road, and the ranks of his team and of himself.
#include <algorithm>

#include "backend/GameBackendService.h"
#include "events/AnswerStatus.h"
#include "events/teambattle/TeamBattleAnalytics.h"
#include "events/teambattle/TeamBattleCommands.h"
#include "events/teambattle/TeamBattleEventService.h"
#include "events/teambattle/TeamBattleFlow.h"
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
  SendClaim({CurrentMeta()->AreRankRewardsClaimed, completed == Road()->StepCount(), completed}, std::move(onSuccess),
            std::move(onFail));
  return true;
}
void TeamBattleEventService::ClaimRanks(Callback<> onSuccess, Callback<> onFail) {
  if (!IsResultDue()) return onFail();
  const auto end = [this, onSuccess] {
    if (auto* displays = MenuDisplayService::Find()) displays->TryDeRegisterDisplay(DisplayType::TeamBattle);
    ChooseEvent();
    onSuccess();
  };
  const bool isRoadCompleted = !Road() || ClaimedSteps() >= Road()->StepCount();
  SendClaim({true, isRoadCompleted, std::max(CompletedSteps(), ClaimedSteps())}, {this, end}, std::move(onFail));
}
void TeamBattleEventService::SendClaim(const TeamBattleClaim& claim, Callback<> onSuccess, Callback<> onFail) {
  const std::vector<ServerClaim> prizes = PrizesOf(claim);
  for (const ServerClaim& prize : prizes) prize.Ask();
  using Answer = pb::SetTeamBattleClaimResponseMessage;
  const auto take = [this, claim, prizes, eventId = CurrentEventId(), onSuccess, onFail](const Answer& answer) {
    _matchId = answer.matchid();
    const auto status = ReadStatus<TeamBattleStatus>(
        LogTag::TeamBattle, "team battle set claim", answer.status(),
        {TeamBattleStatus::Success, TeamBattleStatus::Refused, TeamBattleStatus::Refused, TeamBattleStatus::NeedSync,
         TeamBattleStatus::NeedEventFullSync, TeamBattleStatus::Refused});
    const Info& record = answer.infometa();
    const bool isKnown = status != TeamBattleStatus::Refused && record.eventid() == eventId;
    // The server has done the claim, or has sent no record of the event. In the latter case the prizes wait for the
    // next one.
    if (status == TeamBattleStatus::Success || !isKnown)
      for (const ServerClaim& prize : prizes) prize.OnEnded(true);
    // The answer to another try may have made the game forget these claims.
    if (status == TeamBattleStatus::Success && isKnown && CurrentEventId() == eventId)
      for (const ServerClaim& prize : PrizesOf(claim)) prize.Note();
    const bool isTaken = Take(status, answer.has_infometa() ? &record : nullptr, answer.syncid());
    // If the server asks for a sync, an earlier try may have got through, or another device was faster. When its record
    // shows everything as claimed, there is nothing more to claim.
    const bool isDone = isKnown && record.lastclaimedmarathonstep() >= claim.ClaimedSteps &&
                        (record.isrankrewardclaimed() || !claim.AreRankRewardsClaimed);
    if (isTaken || isDone) return onSuccess();
    if (isKnown) {
      for (const ServerClaim& prize : prizes) prize.OnEnded(false);
      ForgetClaims(record);
    }
    onFail();
  };
  GameBackendService::Instance().Send(std::make_shared<SetTeamBattleClaimCommand>(
      CurrentEventId(), claim, prizes, SetTeamBattleClaimCommand::Reply(this, take), onFail));
}
// The prizes for which `claim` asks.
std::vector<ServerClaim> TeamBattleEventService::PrizesOf(const TeamBattleClaim& claim) {
  const int eventId = CurrentEventId();
  std::vector<ServerClaim> prizes;
  for (int step = ClaimedSteps(); step < claim.ClaimedSteps; ++step) prizes.push_back(StepClaim(eventId, step));
  if (claim.AreRankRewardsClaimed && HasRightToRankRewards())
    for (const RankPrize prize : {ForTeam, ForPlayer}) prizes.push_back(RankClaim(eventId, prize));
  return prizes;
}
// What the server's record shows as unclaimed was never claimed.
void TeamBattleEventService::ForgetClaims(const Info& record) {
  const int eventId = int(record.eventid());
  const int steps = Road() ? Road()->StepCount() : 0;
  for (int step = SaneCount(record.lastclaimedmarathonstep()); step < steps; ++step)
    StepClaim(eventId, step).OnUnclaimed();
  if (record.isrankrewardclaimed()) return;
  RankClaim(eventId, ForTeam).OnUnclaimed();
  RankClaim(eventId, ForPlayer).OnUnclaimed();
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
  if (isSeen) {
    _paidStepRewards.insert(_paidStepRewards.end(), paid.begin(), paid.end());
    TeamBattleFlow::RegisterPaid();
  }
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
// What is paid depends on the ranks. Until they are known, the claims stay noted, and the ranks count as unclaimed.
void TeamBattleEventService::PayRanks(const Meta& meta) {
  const ServerClaim forTeam = RankClaim(meta->Id, ForTeam), forPlayer = RankClaim(meta->Id, ForPlayer);
  for (const ServerClaim& claim : {forTeam, forPlayer})
    if (claim.IsFirstTry()) claim.Forget();  // another device was faster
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
  if (!isSeen) return;
  _paidRanks = std::move(prizes);
  TeamBattleFlow::RegisterPaid();
}
}  // namespace game
