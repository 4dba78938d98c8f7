#pragma once
#include "ui/scroll/PoolableScrollEntry.h"

namespace game {
// The data of a leaderboard's row: a record of the server's list, and its rank.
template <class T>
struct LeaderboardEntryData final : PoolableScrollEntryData {
  LeaderboardEntryData(const T& record, int rank, bool isPlayer = false, bool isPlus = false)
      : Record(record), Rank(rank), IsPlayer(isPlayer), IsPlus(isPlus) {}
  const T Record;
  const int Rank;       // 1 for the first row
  const bool IsPlayer;  // the player's own, or his team's
  const bool IsPlus;    // the player or team is further down than the server's list goes
};
}  // namespace game
