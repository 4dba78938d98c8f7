#pragma once
#include <memory>

#include "database/dao/events/RiriDudaMetaDao.h"
#include "events/races/RaceOpponent.h"

namespace game {
// Those whom the server has chosen for a stage. It has also said when each of them wins how many stars, so that they
// need no server to race.
class RiriDudaOpponents {
 public:
  // Looks whether they are others now. `player` is null where he has not joined the event.
  void Update(const RiriDudaMetaDao::Row& player);

  bool IsEmpty() const { return _opponents.empty(); }
  // 1 where nobody has more stars than the player; 0 without opponents.
  int RankOf(const RiriDudaMetaEntity& player) const;
  // The leader first.
  std::vector<RaceMember> Standings(const RiriDudaMetaEntity& player) const;

 private:
  struct Opponent : RaceOpponent {
    std::string TeamName;
    std::vector<int> Scores;  // stars of each step
  };
  static int ScoreOf(const Opponent& opponent, const RiriDudaMetaEntity& player);

  std::vector<Opponent> _opponents;
  std::shared_ptr<const void> _stored;  // the row and the try of which they were made
  int _tryCount = 0;
};
}  // namespace game
