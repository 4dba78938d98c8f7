/*
 * Stores how levels differ for this player, and carries the reasons for it over from the two old
 * flag columns when an older table gets its newer columns.
 */
#include "database/dao/LevelModificationDao.h"

namespace game {
using E = LevelModificationEntity;
const TableOf<E> E::Table{"level_extra_duration",
                          {{"id", &E::Id, GivenKey},
                           {"extra_time_in_seconds", &E::ExtraTimeInSeconds},
                           {"is_modified_by_welcome_back", &E::IsModifiedByWelcomeBack},
                           {"is_modified_by_shop_purchase", &E::IsModifiedByShopPurchase},
                           {"extra_duration_ratio", &E::ExtraDurationRatio, "FLOAT NOT NULL DEFAULT 0"},
                           {"decrease_item_ratio", &E::DecreaseItemRatio, "FLOAT NOT NULL DEFAULT 0"},
                           {"modifier_types", &E::ModifierTypes, AddedLater},
                           {"min_level_duration", &E::MinLevelDuration, "INTEGER NOT NULL DEFAULT 105"},
                           {"max_item_count", &E::MaxItemCount, "INTEGER NOT NULL DEFAULT 402"}}};

// `modifier_types` is the seventh column, so a table that had more than six already holds its own
// bits, which must not be overwritten. A comparison gives 0 or 1 in SQL: both flags set make 3,
// the shop alone makes 2.
void LevelModificationDao::ColumnsAdded(int before) {
  if (before > 6) return;
  Database().ExecuteUpdate(
      "UPDATE level_extra_duration SET "
      "modifier_types=(is_modified_by_welcome_back=1)+2*(is_modified_by_shop_purchase=1)");
}
}  // namespace game
