#include "player/InventoryUserTypeHelper.h"

#include <algorithm>

#include "foundation/helpers/MathUtils.h"
#include "player/InventoryService.h"

namespace game {
bool InventoryUserTypeHelper::IsSet(Position position) {
  return BitwiseUtils::IsBitSet(InventoryService::Instance().GetItemAmount(InventoryType::Data), position);
}
void InventoryUserTypeHelper::Set(std::initializer_list<std::pair<Position, bool>> bits) {
  auto& inventory = InventoryService::Instance();
  int data = inventory.GetItemAmount(InventoryType::Data);
  for (const auto& [position, set] : bits) BitwiseUtils::ChangeBit(data, position, set);
  inventory.SetItemAmount(InventoryType::Data, data);
}

void InventoryUserTypeHelper::SetUserTypePaid(bool paid) {
  Set({{PaidPosition, paid}});
  if (paid) OnUserSetAsPaid();
}
void InventoryUserTypeHelper::SetNoAdsPurchased(bool purchased) {
  Set({{NoAdsPosition, purchased}});
  OnNoAdsChanged();
}

int InventoryUserTypeHelper::CrownRushStage() const {
  return 4 * IsSet(CrownRushPosition4) + 2 * IsSet(CrownRushPosition2) + IsSet(CrownRushPosition1);
}
void InventoryUserTypeHelper::SetCrownRushStage(int stage) {
  stage = std::clamp(stage, 0, 7);
  Set({{CrownRushPosition4, stage & 4}, {CrownRushPosition2, stage & 2}, {CrownRushPosition1, stage & 1}});
}
AccountDeletionStatus InventoryUserTypeHelper::AccountDeletionStatus() const {
  return game::AccountDeletionStatus(2 * IsSet(DeletionPosition2) + IsSet(DeletionPosition1));
}
void InventoryUserTypeHelper::SetAccountDeletionStatus(game::AccountDeletionStatus status) {
  Set({{DeletionPosition2, int(status) & 2}, {DeletionPosition1, int(status) & 1}});
}
}  // namespace game
