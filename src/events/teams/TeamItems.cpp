#include "events/teams/TeamItems.h"

#include <cstdlib>

#include "levels/data/LevelDataService.h"

namespace game {
int TeamItemsInLevel() {
  const auto& level = LevelDataService::Instance();
  const int64_t number = int(unsigned(level.Seed()) + unsigned(level.LoadedLevelIndex()));
  const int64_t remainder = std::abs(number) % 23;
  constexpr int lastOf[] = {2, 7, 14, 19};  // up to these remainders there is one, then two, and so on
  int count = 1;
  for (const int last : lastOf) count += remainder > last;
  return count;
}
}  // namespace game
