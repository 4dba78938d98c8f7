#include "foundation/app/ReviewUtils.h"

#include <algorithm>

#include "foundation/app/DeviceUtils.h"

namespace game {
bool ReviewUtils::ShouldShowRateUsDialog(int levelNo) {
  static constexpr int eligibleLevels[] = {21, 46, 95, 145, 195, 245};
  const bool isEligible = std::ranges::find(eligibleLevels, levelNo) != std::end(eligibleLevels) ||
                          (levelNo > eligibleLevels[5] && levelNo % 100 == 45);
  const bool wasShown = false;  // PENDING(database): UserPropertiesDao has the key "prereview_dialog_shown"
  return isEligible && !wasShown && NetworkUtils::IsThereConnection();
}
}  // namespace game
