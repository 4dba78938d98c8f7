#include "events/teams/TeamItems.h"

#include <cstdlib>

#include "levels/data/LevelDataService.h"

namespace game {
int TeamItemsInLevel() {
  const auto& level = LevelDataService::Instance();
  const int64_t number = int(unsigned(level.Seed()) + unsigned(level.LoadedLevelIndex()));
  const int64_t remainder = std::abs(number) % 23;
  constexpr int lastOf[] = {2, 7, 14, 19};  // one item up to remainder 2, two up to 7, and so on
  int count = 1;
  for (const int last : lastOf) count += remainder > last;
  return count;
}
}  // namespace game
