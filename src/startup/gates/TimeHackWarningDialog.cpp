/*
 * Queues a task that first lets LifeService react to the changed clock and then opens the dialog.
 * Both happen when the task runs, not when it is registered, so the lives have already been dealt
 * with when the player reads about it.
 */
#include "startup/gates/TimeHackWarningDialog.h"

#include "engine/scene/ComponentClass.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/InventorySync.h"
#include "player/LifeService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(TimeHackWarningDialog);

void TimeHackWarningDialog::RegisterFlowTask() {
  const auto open = [] {
    InventorySync::ChangeUntold([] { LifeService::Instance().OnTimeHack(); });
    DialogService::Instance().OpenDialog<TimeHackWarningDialog>("Dialogs/TimeHackWarningDialog");
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::TimeHack, open, {.Turn = RunsAnywhere});
}
void TimeHackWarningDialog::Initialize() {
  _continueButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
