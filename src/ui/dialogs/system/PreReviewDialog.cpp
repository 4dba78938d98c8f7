/*
 * Each of the three buttons reports an answer and closes the dialog. Only agreeing sets the mark
 * that stops the question from coming again.
 */
#include "ui/dialogs/system/PreReviewDialog.h"

#include "analytics/GameAnalytics.h"
#include "engine/device/Device.h"
#include "engine/scene/ComponentClass.h"
#include "ui/dialogs/system/ReviewUtils.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(PreReviewDialog);

static void SendAnswer(bool hasAgreed) {
  GameAnalytics::Send({.Name = "RateUsPopup", .Text1 = hasAgreed, .Data = JsonBaseData()});
}

void PreReviewDialog::Initialize() {
  _confirmButton->AssignAction({this, [this] {
    Device::Instance().RequestReview();
    ReviewUtils::SetRateUsDialogAsShown();
    SendAnswer(true);
    Close();
  }});
  // Quitting counts as a refusal: it also opens the feedback dialog and is sent as false.
  for (const auto& button : {_denyButton, _quitButton})
    button->AssignAction({this, [this] {
      ReviewUtils::ShowFeedbackDialog();
      SendAnswer(false);
      Close();
    }});
}
}  // namespace game
