#pragma once
#include <memory>

#include "database/dao/events/DuckRaceMetaDao.h"
#include "events/races/RaceOpponent.h"

namespace game {
// The opponents that the server has chosen for a race, with how long each level takes them. Their progress follows from
// the clock. The race stops as soon as somebody has won it.
class DuckRaceOpponents {
 public:
  static constexpr size_t Most = 4;  // as many as the dialog has tunnels for

  // Reads the opponents anew if the race has changed. `player` is null while there is no race.
  void Update(const DuckRaceMetaDao::Row& player, int maxStep);

  const std::vector<RaceOpponent>& All() const { return _opponents; }
  // How many of the race's levels the opponent has won by now.
  int ProgressOf(const RaceOpponent& opponent, const DuckRaceMetaEntity& player) const;
  // Null while none of them has won.
  const RaceOpponent* Winner(const DuckRaceMetaEntity& player) const;
  // 1 if nobody is deeper than the player; 0 without opponents.
  int RankOf(const DuckRaceMetaEntity& player) const;
  // The leader first.
  std::vector<RaceMember> Standings(const DuckRaceMetaEntity& player) const;

 private:
  std::vector<RaceOpponent> _opponents;
  int _maxStep = 0;
  int64_t _finish = 0;                  // when the first of them wins, in seconds from the start
  std::shared_ptr<const void> _stored;  // the row and the try that the opponents were made from
  int _tryCount = 0;
};
}  // namespace game
