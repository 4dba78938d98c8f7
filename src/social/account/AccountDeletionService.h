#pragma once
#include "foundation/scopes/Service.h"
#include "player/InventoryUserTypeHelper.h"

namespace game {
// Tells the server that the player wants his account deleted, or has changed his mind.
class AccountDeletionService final : public Service<AccountDeletionService, ServiceScopeType::ApplicationScope> {
 public:
  bool HasDeletionRequestWithReason(AccountDeletionStatus status) const;
  // `onSuccess` is called when the server has received the status. After a failure the next call tries again.
  void TrySetAndSendAccountDeletionStatus(AccountDeletionStatus status, const Callback<>& onSuccess,
                                          const Callback<>& onFailure);
  // Sends the status again if the server has not received it.
  void TrySendAgain();

 private:
  Routine Send(Callback<> onSuccess, Callback<> onFailure);
  Task _sending;
};
}  // namespace game
