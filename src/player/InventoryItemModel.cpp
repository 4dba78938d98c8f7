#include "player/InventoryItemModel.h"

#include <algorithm>

#include "foundation/app/Constants.h"
#include "foundation/texts/TimeUtils.h"
#include "player/TimeService.h"

namespace game {
int64_t InventoryItemModel::GetRemainingTime() const {
  if (EndTime == 0) return 0;
  return std::max<int64_t>(EndTime - TimeService::Instance().CurrentTimeInSeconds(), 0);
}
std::string InventoryItemModel::ToString() const {
  const int64_t rest = GetRemainingTime();
  return rest <= Constants::OneHourInSeconds ? TimeUtils::ToMinutes(rest) : TimeUtils::ToHours(rest);
}
}  // namespace game
