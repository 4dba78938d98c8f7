#pragma once
#include <optional>
#include <set>

#include "foundation/scopes/Service.h"
#include "shop/billing/BillingProxy.h"
#include "shop/claim/BasePurchaseFlowController.h"

namespace game {
struct PurchaseReport;
enum class StoreType;

// What the player gets for what he pays: what he saw when he pressed the price.
struct PurchaseGoods {
  ShopPackageType Type{};
  int64_t OfferId = -1;
  std::string Reason;
  std::vector<RewardData> Rewards;
};

// Sees to it that what was paid is the player's, once, whatever happens meanwhile: the game is killed, the disk is full,
// the store delivers it twice, somebody else plays. The store keeps each purchase until it is closed, and it is closed
// only when the goods lie on the disk.
class PurchaseClaimOperationsService final
    : public Service<PurchaseClaimOperationsService, ServiceScopeType::ApplicationScope> {
 public:
  // Before the store is asked. False where the disk refuses: then nothing may be bought. An order in the web store
  // carries its own note of the goods (WebOrder::Goods).
  static bool RecordStart(const PurchaseRequest& request, StoreType store);
  // The phone's store has refused what was noted last for that product.
  static void DropOrder(const std::string& productId);
  // What the player gets for the package, as it is noted.
  static std::string NoteOf(const ShopPackageBase& package);

  // The store has delivered it. The device notes for whom, since the game server may count it as his from now on.
  enum class Standing {
    Open,     // the game server has to agree
    Granted,  // it has to be closed
    NotNow,   // it waits for another player, or for the next start
  };
  Standing Receive(const std::string& transactionId);

  // The game server agrees: the player gets it, and all who count purchases hear of it. What nobody has awaited, and
  // what stands in for something that has ended, is shown at home. Tells whether it lies on the disk; otherwise the
  // store has to keep it. Nothing where this player has nothing that the purchase could be for.
  std::optional<bool> Approve(PurchaseReport report);
  // The game server refuses.
  static void Refuse(const std::string& transactionId);
  // It is closed in the store.
  static void Forget(const std::string& transactionId);

  // Something that the player has bought with a request of his own is about to fly to its counters at home.
  static bool IsHomeOpen();

 private:
  struct Grant {
    PurchaseGoods Goods;
    bool IsStored = false;
    bool IsSubstitute = false;  // what he has paid for has ended meanwhile
  };
  std::optional<Grant> TryGrant(const PurchaseReport& report);
  static PurchaseGoods GoodsOf(const PurchaseReport& report);
  std::set<std::string> _granted;  // since the game began, also where the disk has refused
};
}  // namespace game
