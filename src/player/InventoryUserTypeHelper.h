#pragma once
#include "foundation/scopes/Service.h"

namespace game {
enum class AccountDeletionStatus { None = 0, FreeWillDeletion = 1, AgeAPIDeletion = 2 };

// What kind of player this is. It stands in single bits of one number of the inventory, and so reaches the server with
// that; the number's other bits belong to others.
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

  // Each time, also when he had paid before.
  Event<> OnUserSetAsPaid;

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
