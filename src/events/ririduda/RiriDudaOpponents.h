#pragma once
#include <memory>

#include "database/dao/events/RiriDudaMetaDao.h"
#include "events/races/RaceOpponent.h"

namespace game {
// The opponents whom the server has chosen for a stage. It has also said when each of them wins how many stars, so that
// the race goes on without a connection.
class RiriDudaOpponents {
 public:
  // Loads the opponents anew if they have changed. `player` is null if he has not joined the event.
  void Update(const RiriDudaMetaDao::Row& player);

  bool IsEmpty() const { return _opponents.empty(); }
  // 1 if nobody has more stars than the player; 0 without opponents.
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
  std::shared_ptr<const void> _stored;  // the row and the try from which _opponents was made
  int _tryCount = 0;
};
}  // namespace game
