#include "ui/dialogs/system/PreReviewDialog.h"

#include "engine/device/Device.h"
#include "engine/scene/ComponentClass.h"
#include "ui/dialogs/system/ReviewUtils.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PreReviewDialog);

void PreReviewDialog::Initialize() {
  _confirmButton->AssignAction({this, [this] {
                                  Device::Instance().RequestReview();
                                  ReviewUtils::SetRateUsDialogAsShown();
                                  // PENDING(analytics): GameAnalytics.SendRateUsPopupData with true
                                  Close();
                                }});
  for (const auto& button : {_denyButton, _quitButton})
    button->AssignAction({this, [this] {
                            ReviewUtils::ShowFeedbackDialog();
                            // PENDING(analytics): GameAnalytics.SendRateUsPopupData with false
                            Close();
                          }});
}
}  // namespace game
