#include "ui/dialogs/system/PreReviewDialog.h"

#include "engine/device/Device.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/app/ReviewUtils.h"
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
  // PENDING(ui): both open "Dialogs/PreReviewFeedbackDialog" first, which needs a field to write in
  // PENDING(analytics): GameAnalytics.SendRateUsPopupData with false
  for (const auto& button : {_denyButton, _quitButton}) button->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
