#include "database/dao/DynamicLevelDao.h"

namespace game {
using E = DynamicLevelEntity;
const TableOf<E> E::Table{"dynamic_level",
                          {{"id", &E::Id, GivenKey},
                           {"hash", &E::Hash},
                           {"priority", &E::Priority},
                           {"isForced", &E::IsForced},
                           {"isIntro", &E::IsIntro}}};

DynamicLevelDao::Rows DynamicLevelDao::GetDynamicLevelEntitiesLessThanLevelNo(int levelNo, int limit) {
  return Select("WHERE id<? LIMIT ?", {levelNo, limit});
}
}  // namespace game
