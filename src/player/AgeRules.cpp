#include "player/AgeRules.h"

#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/app/RegionUtils.h"
#include "player/InventoryUserTypeHelper.h"

namespace game {
bool MayBeChild() {
  return (RegionUtils::IsAgeVerificationMandatory(Constants::RegionName()) && KeyPrefsUtils::AgeVerification() == 0) ||
         InventoryUserTypeHelper::Instance().AccountDeletionStatus() == AccountDeletionStatus::AgeAPIDeletion;
}
}  // namespace game
