/*
 * Closes on either button, then has the service grant what the ended pass still owes and celebrate
 * it; the grant comes first, because ShowClaimedRewards shows only what was granted.
 */
#include "shop/pass/RivetPassFinishedDialog.h"

#include "engine/scene/ComponentClass.h"
#include "shop/pass/RivetPassEventService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(RivetPassFinishedDialog);

void RivetPassFinishedDialog::Initialize() {
  for (const auto& button : {_continueButton, _closeButton}) button->AssignAction({this, [this] { Close(); }});
}
void RivetPassFinishedDialog::Close(bool animate) {
  DialogBase::Close(animate);
  auto& pass = RivetPassEventService::Instance();
  pass.FinishPass();
  pass.ShowClaimedRewards("Dialogs/RivetPass/RivetPassRewardDialog_Finished");
}
}  // namespace game
