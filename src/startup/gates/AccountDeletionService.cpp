#include "startup/gates/AccountDeletionService.h"

#include "database/dao/UserPropertiesDao.h"
#include "player/InventoryService.h"

namespace game {
static constexpr auto NotSentKey = "account_deletion_not_sent";

bool AccountDeletionService::HasDeletionRequestWithReason(AccountDeletionStatus status) const {
  return InventoryUserTypeHelper::Instance().AccountDeletionStatus() == status;
}
void AccountDeletionService::TrySetAndSendAccountDeletionStatus(AccountDeletionStatus status, Callback<> onSuccess,
                                                                Callback<> onFailure) {
  auto& player = UserPropertiesDao::Instance();
  if (HasDeletionRequestWithReason(status) && !player.HasKey(NotSentKey)) return onSuccess();
  player.SetValue(NotSentKey, true);
  InventoryUserTypeHelper::Instance().SetAccountDeletionStatus(status);
  const auto sent = [onSuccess] {
    UserPropertiesDao::Instance().UnsetKey(NotSentKey);
    onSuccess();
  };
  InventoryService::Instance().SendInventoryToBackend({this, sent}, std::move(onFailure));
}
}  // namespace game
