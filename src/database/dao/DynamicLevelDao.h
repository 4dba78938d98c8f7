#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
// A downloaded file that takes the place of a shipped level.
struct DynamicLevelEntity {
  int Id = 0;  // the number of the level's data
  std::string Hash{};
  int Priority = 0;       // a newer file replaces this one only if its priority is at least as high
  bool IsForced = false;  // also replaces the level for a player who has loaded it before
  bool IsIntro = false;   // introduces a pack of items
  static const TableOf<DynamicLevelEntity> Table;
};

class DynamicLevelDao final : public InUserData<DynamicLevelDao, DefaultCachedDao<DynamicLevelEntity>> {
 public:
  // The files of levels below `belowLevel`, except for introductions of packs from level `firstKeptIntro` on.
  Rows FindLevelsToDelete(int belowLevel, int firstKeptIntro, int limit);
};
}  // namespace game
