/*
 * Decides whether the player must still be asked for his age, queues the dialog for the main scene
 * and stores the answer.
 */
#include "startup/gates/AgeVerificationUtils.h"

#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/app/RegionUtils.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "startup/gates/AgeVerificationDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
bool AgeVerificationUtils::NeedAgeVerification() {
  // A stored 0 means that the question is still open, and it is also the index of the youngest
  // segment. Storing 2 ends the asking; storing 0 would not.
  return RegionUtils::IsAgeVerificationMandatory(Constants::RegionName()) && KeyPrefsUtils::AgeVerification() == 0;
}
void AgeVerificationUtils::TryShowAgeVerificationDialog() {
  if (!NeedAgeVerification()) return;
  DialogFlowTask::Register(MainSceneFlowTaskOrder::AgeGateDialog, [] {
    auto& dialog = DialogService::Instance().CreateDialog<AgeVerificationDialog>("Dialogs/AgeVerificationDialog");
    dialog.Initialize();
    dialog.Show(false);
  });
}
void AgeVerificationUtils::OnAgeVerificationComplete(int ageSegment) {
  KeyPrefsUtils::AgeVerification.Set(ageSegment);
}
}  // namespace game
