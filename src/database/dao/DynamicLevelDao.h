#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
// A downloaded file that takes the place of a shipped level.
struct DynamicLevelEntity {
  int Id = 0;  // the number of the level's data
  std::string Hash{};
  int Priority = 0;       // a newer file comes in only when it has at least this one
  bool IsForced = false;  // also for a player who has loaded the level before
  bool IsIntro = false;   // introduces a pack of items
  static const TableOf<DynamicLevelEntity> Table;
};

class DynamicLevelDao final : public InUserData<DynamicLevelDao, DefaultCachedDao<DynamicLevelEntity>> {
 public:
  // Those below a level, without the introductions of packs from `firstKeptIntro` on.
  Rows FindLevelsToDelete(int belowLevel, int firstKeptIntro, int limit);
};
}  // namespace game
