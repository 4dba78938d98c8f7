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

// Makes sure that the player gets what he has paid for, and only once, whatever happens meanwhile: the game is killed,
// the disk is full, the store delivers it twice, another player signs in. The store keeps each purchase until it is
// closed, and it is closed only when the goods lie on the disk.
class PurchaseClaimOperationsService final
    : public Service<PurchaseClaimOperationsService, ServiceScopeType::ApplicationScope> {
 public:
  // Notes the goods before the store is asked. False if they cannot be stored: then nothing may be bought. An order in
  // the web store carries its own note of the goods (WebOrder::Goods).
  static bool RecordStart(const PurchaseRequest& request, StoreType store);
  // Called when the phone's store has not sold what was ordered last of that product. A cancelled order is forgotten,
  // and a refused one goes behind the others, because stores deliver some of what they have refused.
  static void EndOrder(const std::string& productId, bool isCancelled);
  // The note of what the player gets for the package.
  static std::string NoteOf(const ShopPackageBase& package);
  // The note of an earlier version, which kept only one for each product, whatever the store. Empty if there is none.
  static std::string EarlierNoteOf(const std::string& productId);

  // What becomes of a purchase that the store has delivered.
  enum class Standing {
    Open,     // the game server has to agree
    Granted,  // it has to be closed
    NotNow,   // it waits for another player, or for the next start
  };
  // Notes who has paid, since the game server may count it as his from now on: the present player if he waits for it,
  // and otherwise whoever has ordered the product last in this phone's store, and was not refused. An order in the web
  // store is the present player's, and needs no `productId`.
  Standing Receive(const std::string& transactionId, const std::string& productId = "", bool isAwaited = true);

  // Called when the game server agrees: grants the purchase and reports it. What nobody has waited for, and what
  // replaces an offer that has ended, is shown at home. Returns whether the goods lie on the disk; if not, the store
  // has to keep the purchase. Returns nothing if this player has nothing that the purchase could be for.
  std::optional<bool> Approve(PurchaseReport report);
  // Called when the game server refuses the purchase.
  static void Refuse(const std::string& transactionId);
  // Called when the purchase is closed in the store.
  static void Forget(const std::string& transactionId);

  // Whether the home screen is open, where the player sees his things fly to their counters.
  static bool IsHomeOpen();

 private:
  struct Grant {
    PurchaseGoods Goods;
    bool IsStored = false;
    bool IsSubstitute = false;  // the offer that he has paid for has ended meanwhile
  };
  static void DropOrder(const std::string& productId);
  static void PostponeOrder(const std::string& productId);
  std::optional<Grant> TryGrant(const PurchaseReport& report);
  static PurchaseGoods GoodsOf(const PurchaseReport& report);
  std::set<std::string> _granted;  // transactions since the game started, stored or not
};
}  // namespace game
