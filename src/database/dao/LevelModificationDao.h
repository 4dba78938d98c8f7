#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
// How a level differs for this player.
struct LevelModificationEntity {
  int Id = 0;  // the level's number
  int ExtraTimeInSeconds = 0;
  // Earlier versions kept these two reasons in place of ModifierTypes.
  bool IsModifiedByWelcomeBack = false, IsModifiedByShopPurchase = false;
  float ExtraDurationRatio = 0, DecreaseItemRatio = 0;  // shares of the level's time and items
  unsigned ModifierTypes = 0;                           // one bit for each LevelModifierReason
  int MinLevelDuration = 0, MaxItemCount = 0;           // bounds of the result
  static const TableOf<LevelModificationEntity> Table;
};

class LevelModificationDao final : public InUserData<LevelModificationDao, DefaultCachedDao<LevelModificationEntity>> {
 public:
  // Deletes the rows of levels that the player has passed.
  void TryDeleteNotAvailableLevelModifications(int currentLevel) { DeleteAll(Select("WHERE id<?", {currentLevel})); }

 private:
  void ColumnsAdded(int before) override;
};
}  // namespace game
