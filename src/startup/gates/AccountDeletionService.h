#pragma once
#include "foundation/scopes/Service.h"
#include "player/InventoryUserTypeHelper.h"

namespace game {
// Takes the wish that an account be deleted to the server.
class AccountDeletionService final : public Service<AccountDeletionService, ServiceScopeType::ApplicationScope> {
 public:
  bool HasDeletionRequestWithReason(AccountDeletionStatus status) const;
  // A success means that the server knows. After a failure the next call tries again.
  void TrySetAndSendAccountDeletionStatus(AccountDeletionStatus status, Callback<> onSuccess, Callback<> onFailure);
};
}  // namespace game
