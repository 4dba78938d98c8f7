#include "social/account/AccountDeletionService.h"

#include "backend/HomeCommands.h"
#include "database/UserProperty.h"
#include "player/UserService.h"
#include "social/account/TellInventory.h"

namespace game {
static constexpr UserProperty<bool> IsNotSent{"account_deletion_not_sent"};
// Adds no command, because the status is sent with the inventory.
static const Listed<HomeCommands> Unsent{
    {HomeCommands::Place::Legal, [](CommandList&) { AccountDeletionService::Instance().TrySendAgain(); }}};

bool AccountDeletionService::HasDeletionRequestWithReason(AccountDeletionStatus status) const {
  return InventoryUserTypeHelper::Instance().AccountDeletionStatus() == status;
}
void AccountDeletionService::TrySetAndSendAccountDeletionStatus(AccountDeletionStatus status,
                                                                const Callback<>& onSuccess,
                                                                const Callback<>& onFailure) {
  if (HasDeletionRequestWithReason(status) && !IsNotSent()) return onSuccess();
  IsNotSent.Set(true);
  InventoryUserTypeHelper::Instance().SetAccountDeletionStatus(status);
  _sending = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, Send(onSuccess, onFailure));
}
void AccountDeletionService::TrySendAgain() {
  if (IsNotSent() && !_sending.IsRunning())
    _sending = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, Send({}, {}));
}
Routine AccountDeletionService::Send(Callback<> onSuccess, Callback<> onFailure) {
  // It may take long until the server knows a new player, and the dialog would block him meanwhile.
  if (UserService::Instance().UserId() == 0) co_return onFailure();
  const auto sent = [onSuccess] {
    IsNotSent.Set(false);
    onSuccess();
  };
  co_await TellInventory({this, sent}, onFailure);
}
}  // namespace game
