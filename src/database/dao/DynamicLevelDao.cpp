/*
 * Maps the table of downloaded levels and picks the rows whose files can be removed.
 */
#include "database/dao/DynamicLevelDao.h"

namespace game {
using E = DynamicLevelEntity;
const TableOf<E> E::Table{"dynamic_level",
                          {{"id", &E::Id, GivenKey},
                           {"hash", &E::Hash},
                           {"priority", &E::Priority},
                           {"isForced", &E::IsForced},
                           {"isIntro", &E::IsIntro}}};

// With 50 and 40, an introduction at 45 is kept, while an ordinary level 45 and an introduction at
// 30 are returned.
DynamicLevelDao::Rows DynamicLevelDao::FindLevelsToDelete(int belowLevel, int firstKeptIntro, int limit) {
  return Select("WHERE id<? AND (isIntro=0 OR id<?) LIMIT ?", {belowLevel, firstKeptIntro, limit});
}
}  // namespace game
