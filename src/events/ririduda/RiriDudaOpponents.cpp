/*
 * Keeps the opponents of the current try in memory and works out their stars from the clock.
 * Update copies them from the stored row; RankOf and Standings then ask ScoreOf for each opponent,
 * so scores are computed on demand and not kept. Update has to run first, or there is nobody to
 * rank.
 */
#include "events/ririduda/RiriDudaOpponents.h"

#include <algorithm>
#include <numeric>

#include "database/dao/events/OpponentDaos.h"
#include "player/TimeService.h"

namespace game {
void RiriDudaOpponents::Update(const RiriDudaMetaDao::Row& player) {
  const auto stored = player ? RiriDudaOpponentDao::Instance().FindByPrimaryKey(player->Id) : nullptr;
  const int tryCount = player ? player->TryCount : 0;
  // The try counts as well as the row, because it is copied into each opponent below.
  if (stored == _stored && tryCount == _tryCount) return;
  _stored = stored;
  _tryCount = tryCount;
  _opponents.clear();
  if (!stored) return;
  for (const pb::RiriDudaOpponentMeta& each : stored->Data.opponents())
    _opponents.push_back({{each.id(),
                           each.nickname(),
                           {each.intervals().begin(), each.intervals().end()},
                           {.EventId = player->Id, .TryCount = tryCount, .Level = player->StartLevel}},
                          each.teamname(),
                          {each.scores().begin(), each.scores().end()}});
}

int RiriDudaOpponents::ScoreOf(const Opponent& opponent, const RiriDudaMetaEntity& player) {
  // Time stops at the stage's end, so scores no longer rise after it.
  const int64_t now = std::min(TimeService::Instance().CurrentTimeInSeconds(), player.StageEndTime);
  // More steps may have passed than there are scores; without this limit the sum would read past
  // the end of the list.
  const size_t steps = std::min(opponent.StepsAfter(now - player.StageStartTime), opponent.Scores.size());
  const auto end = opponent.Scores.begin() + long(steps);
  return int(std::clamp<int64_t>(std::accumulate(opponent.Scores.begin(), end, int64_t(0)), 0, INT_MAX));
}
int RiriDudaOpponents::RankOf(const RiriDudaMetaEntity& player) const {
  if (_opponents.empty()) return 0;
  // A tie goes to the player: with 10 stars against 12, 10 and 7, one opponent is ahead and the
  // rank is 2.
  const auto isAhead = [&](const Opponent& opponent) { return ScoreOf(opponent, player) > player.Progress; };
  return 1 + int(std::ranges::count_if(_opponents, isAhead));
}
std::vector<RaceMember> RiriDudaOpponents::Standings(const RiriDudaMetaEntity& player) const {
  std::vector<RaceMember> members;
  for (const Opponent& opponent : _opponents)
    members.push_back(opponent.AsMember(ScoreOf(opponent, player), opponent.TeamName));
  return RaceMember::Standings(std::move(members), player.Progress);
}
}  // namespace game
