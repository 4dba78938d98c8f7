#include "startup/gates/AgeVerificationUtils.h"

#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/app/RegionUtils.h"

namespace game {
bool AgeVerificationUtils::NeedAgeVerification() {
  return RegionUtils::IsAgeVerificationMandatory(Constants::RegionName()) && KeyPrefsUtils::AgeVerification() == 0;
}
void AgeVerificationUtils::TryShowAgeVerificationDialog() {
  if (!NeedAgeVerification()) return;
  // PENDING(mainscene): register an AgeGateVerificationDialogFlowTask, which opens "Dialogs/AgeVerificationDialog"
}
void AgeVerificationUtils::OnAgeVerificationComplete(int ageSegment) {
  KeyPrefsUtils::AgeVerification.Set(ageSegment);
}
}  // namespace game
