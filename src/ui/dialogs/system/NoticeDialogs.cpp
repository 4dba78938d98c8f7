/*
 * Gives the buttons of two notices their actions and puts the time hack warning on the home
 * screen's lane. The connection notice calls back after its base has closed it; the warning just
 * closes.
 */
#include "ui/dialogs/system/NoticeDialogs.h"

#include "engine/scene/ComponentClass.h"
#include "player/LifeService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/flow/DialogFlowTask.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(NoInternetConnectionDialog);
COMPONENT(TimeHackWarningDialog);

void NoInternetConnectionDialog::Initialize(Callback<> onClose) {
  _onClose = std::move(onClose);
  for (const auto& button : {_continueButton, _closeButton}) button->AssignAction({this, [this] { Close(); }});
}
void NoInternetConnectionDialog::Close(bool animate) {
  DialogBase::Close(animate);
  _onClose();
}

void TimeHackWarningDialog::RegisterFlowTask() {
  DialogFlowTask::Register(MainSceneFlowTaskOrder::TimeHack, [] {
    // The life service is told when the task's turn comes, not at registration, and before the
    // dialog opens.
    LifeService::Instance().OnTimeHack();
    DialogService::Instance().OpenDialog<TimeHackWarningDialog>("Dialogs/TimeHackWarningDialog");
  });
}
void TimeHackWarningDialog::Initialize() {
  _continueButton->AssignAction({this, [this] { Close(); }});
}
}  // namespace game
