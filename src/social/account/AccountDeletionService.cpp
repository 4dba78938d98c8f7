#include "social/account/AccountDeletionService.h"

#include "backend/HomeCommands.h"
#include "database/UserProperty.h"
#include "player/UserService.h"
#include "social/account/TellInventory.h"

namespace game {
static constexpr UserProperty<bool> IsNotSent{"account_deletion_not_sent"};
// It travels with the inventory, which goes by its own road.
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
  // He may wait for long until the server knows him, and must not stand before a dialog meanwhile.
  if (UserService::Instance().UserId() == 0) co_return onFailure();
  const auto sent = [onSuccess] {
    IsNotSent.Set(false);
    onSuccess();
  };
  co_await TellInventory({this, sent}, onFailure);
}
}  // namespace game
