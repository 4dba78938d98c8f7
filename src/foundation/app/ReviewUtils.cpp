/*
 * Decides whether a finished check of level, stored flag and connection allows the rating dialog.
 */
#include "foundation/app/ReviewUtils.h"

#include <algorithm>

#include "database/dao/UserPropertiesDao.h"
#include "foundation/app/DeviceUtils.h"

namespace game {
bool ReviewUtils::ShouldShowRateUsDialog(int levelNo) {
  static constexpr int eligibleLevels[] = {21, 46, 95, 145, 195, 245};
  // Above 245 the rule repeats every hundred levels: 345 % 100 is 45, so 345 counts, and 346 does
  // not.
  const bool isEligible = std::ranges::find(eligibleLevels, levelNo) != std::end(eligibleLevels) ||
                          (levelNo > eligibleLevels[5] && levelNo % 100 == 45);
  return isEligible && !UserPropertiesDao::Instance().HasKey("prereview_dialog_shown") &&
         NetworkUtils::IsThereConnection();
}
}  // namespace game
