#pragma once
#include "foundation/scopes/Service.h"

namespace game {
enum class AccountDeletionStatus { None = 0, FreeWillDeletion = 1, AgeAPIDeletion = 2 };

// Tells what kind of player this is. The answers are single bits of one number in the inventory, and reach the server
// with the inventory. The other bits of that number belong to other features.
class InventoryUserTypeHelper final : public Service<InventoryUserTypeHelper, ServiceScopeType::UserDataScope> {
 public:
  bool UserTypePaid() const { return IsSet(PaidPosition); }
  void SetUserTypePaid(bool paid);
  bool UserWebPurchased() const { return IsSet(WebPurchasedPosition); }
  void SetUserWebPurchased(bool purchased) { Set({{WebPurchasedPosition, purchased}}); }
  bool IsNoAdsPurchased() const { return IsSet(NoAdsPosition); }
  void SetNoAdsPurchased(bool purchased);

  // 0 to 7.
  int CrownRushStage() const;
  void SetCrownRushStage(int stage);
  game::AccountDeletionStatus AccountDeletionStatus() const;
  void SetAccountDeletionStatus(game::AccountDeletionStatus status);

  // Raised at every payment, also when the player had paid before.
  Event<> OnUserSetAsPaid;
  Event<> OnNoAdsChanged;

 private:
  enum Position {
    PaidPosition = 1,
    DeletionPosition2 = 2,
    DeletionPosition1 = 3,
    CrownRushPosition2 = 4,
    CrownRushPosition1 = 5,
    CrownRushPosition4 = 6,
    NoAdsPosition = 7,
    WebPurchasedPosition = 8
  };
  static bool IsSet(Position position);
  static void Set(std::initializer_list<std::pair<Position, bool>> bits);
};
}  // namespace game
