/*
 * Writes a deletion status into the inventory and sends the inventory to the backend. A user
 * property marks a status that has not arrived yet, so a repeated request succeeds at once only
 * when nothing is left to send.
 */
#include "startup/gates/AccountDeletionService.h"

#include "database/UserProperty.h"
#include "player/InventoryService.h"

namespace game {
static constexpr UserProperty<bool> IsNotSent{"account_deletion_not_sent"};

bool AccountDeletionService::HasDeletionRequestWithReason(AccountDeletionStatus status) const {
  return InventoryUserTypeHelper::Instance().AccountDeletionStatus() == status;
}
void AccountDeletionService::TrySetAndSendAccountDeletionStatus(AccountDeletionStatus status, Callback<> onSuccess,
                                                                Callback<> onFailure) {
  if (HasDeletionRequestWithReason(status) && !IsNotSent()) return onSuccess();
  // Set before the send: if that fails, the flag stays true and the same status is sent again.
  IsNotSent.Set(true);
  InventoryUserTypeHelper::Instance().SetAccountDeletionStatus(status);
  const auto sent = [onSuccess] {
    IsNotSent.Set(false);
    onSuccess();
  };
  InventoryService::Instance().SendInventoryToBackend({this, sent}, std::move(onFailure));
}
}  // namespace game
