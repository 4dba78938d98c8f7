/*
 * Works out how deep the opponents are from the seconds that each level takes them. Update
 * rebuilds the list when the stored row, the try or the number of steps has changed. Depth, winner
 * and rank are then computed from the clock on each call, so no progress has to be stored.
 */
#include "events/duckrace/DuckRaceOpponents.h"

#include <algorithm>
#include <numeric>

#include "database/dao/events/OpponentDaos.h"
#include "player/TimeService.h"

namespace game {
void DuckRaceOpponents::Update(const DuckRaceMetaDao::Row& player, int maxStep) {
  const auto stored = player ? DuckRaceOpponentDao::Instance().FindByPrimaryKey(player->Id) : nullptr;
  const int tryCount = player ? player->TryCount : 0;
  // Rows are compared by address. Holding the old one in _stored keeps its address from being used
  // again for a new row.
  if (stored == _stored && tryCount == _tryCount && maxStep == _maxStep) return;
  _stored = stored;
  _tryCount = tryCount;
  _maxStep = maxStep;
  // Stays this large if no opponent ever finishes, and then limits nothing in ProgressOf.
  _finish = INT64_MAX;
  _opponents.clear();
  if (!stored) return;
  for (const pb::DuckRaceOpponentMeta& each : stored->Data.opponents()) {
    if (_opponents.size() == Most) break;
    std::vector<int> intervals;
    for (const int seconds : each.interval()) intervals.push_back(std::max(seconds, 0));
    // With intervals 60, 30, 90 and two steps, this opponent finishes after 90 seconds. One with
    // fewer intervals than steps never does.
    if (intervals.size() >= size_t(maxStep))
      _finish = std::min(_finish, std::accumulate(intervals.begin(), intervals.begin() + maxStep, int64_t(0)));
    _opponents.emplace_back(each.id(), each.nickname(), std::move(intervals),
                            RaceTry{.EventId = player->Id, .TryCount = tryCount, .Level = player->StartLevel});
  }
}

int DuckRaceOpponents::ProgressOf(const RaceOpponent& opponent, const DuckRaceMetaEntity& player) const {
  // The clock stops at the end of the try, and below also at _finish, so the others stay where
  // they were when the first one won.
  const int64_t now = std::min(TimeService::Instance().CurrentTimeInSeconds(), player.TryEndTime);
  return int(std::min(opponent.StepsAfter(std::min(now - player.TryStartTime, _finish)), size_t(_maxStep)));
}
const RaceOpponent* DuckRaceOpponents::Winner(const DuckRaceMetaEntity& player) const {
  const auto winner = std::ranges::find_if(
      _opponents, [&](const RaceOpponent& opponent) { return ProgressOf(opponent, player) >= _maxStep; });
  return winner == _opponents.end() ? nullptr : &*winner;
}
int DuckRaceOpponents::RankOf(const DuckRaceMetaEntity& player) const {
  // Equals are not ahead: with opponents at 5 and 3 and the player at 3, the player is second.
  const auto isAhead = [&](const RaceOpponent& opponent) { return ProgressOf(opponent, player) > player.Progress; };
  return _opponents.empty() ? 0 : 1 + int(std::ranges::count_if(_opponents, isAhead));
}
std::vector<RaceMember> DuckRaceOpponents::Standings(const DuckRaceMetaEntity& player) const {
  std::vector<RaceMember> members;
  for (const RaceOpponent& opponent : _opponents) members.push_back(opponent.AsMember(ProgressOf(opponent, player)));
  return RaceMember::Standings(std::move(members), player.Progress);
}
}  // namespace game
