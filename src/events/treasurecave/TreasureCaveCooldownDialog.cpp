/*
 * Closes the dialog by either button or through the timer's second callback, while the timer asks
 * the event service for the remaining cooldown through the first one instead of getting a fixed
 * number.
 */
#include "events/treasurecave/TreasureCaveCooldownDialog.h"

#include "engine/scene/ComponentClass.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TreasureCaveCooldownDialog);

void TreasureCaveCooldownDialog::Initialize() {
  for (const auto& button : {_closeButton, _continueButton}) button->AssignAction({this, [this] { Close(); }});
  _timer->Initialize([] { return TreasureCaveEventService::Instance().GetRemainingCooldownDuration(); },
                     {this, [this] { Close(); }});
}
}  // namespace game
