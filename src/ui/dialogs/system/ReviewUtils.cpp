/*
 * Decides after which levels the rating question may come, and opens the dialogs that belong to
 * it. A user property remembers that the player has agreed, and holds back later questions.
 */
#include "ui/dialogs/system/ReviewUtils.h"

#include <algorithm>

#include "database/UserProperty.h"
#include "system/DeviceUtils.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/system/PreReviewDialog.h"
#include "ui/dialogs/system/PreReviewFeedbackDialog.h"

namespace game {
static constexpr UserProperty<bool> WasShown{"prereview_dialog_shown"};

bool ReviewUtils::ShouldShowRateUsDialog(int levelNo) {
  static constexpr int eligibleLevels[] = {21, 46, 95, 145, 195, 245};
  // Beyond the list, one level in each hundred counts: 345 passes, since it is above 245 and 345 %
  // 100 is 45, while 395 does not.
  const bool isEligible = std::ranges::find(eligibleLevels, levelNo) != std::end(eligibleLevels) ||
                          (levelNo > eligibleLevels[5] && levelNo % 100 == 45);
  return isEligible && !WasShown() && NetworkUtils::IsThereConnection();
}
void ReviewUtils::ShowReviewDialog() {
  DialogService::Instance().OpenDialog<PreReviewDialog>("Dialogs/PreReviewDialog");
}
void ReviewUtils::ShowFeedbackDialog() {
  DialogService::Instance().OpenDialog<PreReviewFeedbackDialog>("Dialogs/PreReviewFeedbackDialog");
}
void ReviewUtils::SetRateUsDialogAsShown() {
  WasShown.Set(true);
}
}  // namespace game
