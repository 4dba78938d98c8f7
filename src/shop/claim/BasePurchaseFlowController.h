#pragma once
#include "foundation/containers/Listed.h"
#include "foundation/tasks/StepwiseResult.h"
#include "shop/catalogue/ShopPackages.h"

namespace game {
struct PurchaseRequest {
  ShopPackage Package;
  game::ShopType ShopType{};
  ShopTrigger Trigger{};
  // For statistics: the place, and why it was offered. By default they follow from ShopType and Trigger.
  std::string From = {}, Reason = {};
};

// One purchase with money, from the tap on a price to the last landed coin:
//   BasePurchaseFlowController::Start({package, ShopType::ShopPage, ShopTrigger::Shop}, {this, ...});
// Coins, bundles and flash offers use this class itself. Other kinds derive their own, and override what differs.
class BasePurchaseFlowController : public RoutineOwner {
 public:
  // The caller may be destroyed meanwhile: the player gets his things all the same, and only `onCompleted` is not
  // called. One purchase runs at a time; another one is refused without a call of `onCompleted`.
  static void Start(PurchaseRequest request, PurchaseCallback onCompleted = {});
  static bool IsRunning();

 protected:
  const PurchaseRequest& Request() const { return _request; }
  const ShopPackageBase& Package() const { return *_request.Package; }
  // Whether the price was on a banner in a dialog that sells something itself.
  bool IsFromBanner() const;

  // The steps, in their order.

  // Whether the player really wants it. False ends the purchase without a call of `onCompleted`.
  virtual Routine ConfirmPurchase(StepwiseResult<bool> isConfirmed);
  // The title above the choice between two stores.
  virtual std::string GetStoreSelectionTitle() const { return Package().LocalizedName(); }
  // For things that are sold only once: whether the game server agrees. If not, nothing is paid.
  virtual Routine AskServer(StepwiseResult<bool> maySell);
  // Shows how the purchase has ended; what was paid is the player's already. Returns when he has closed the dialog.
  // `bonusCoins` come only with purchases in the web store.
  virtual Routine ShowResult(BillingResult result, int bonusCoins);
  // Called after a success: at home, the player's things fly to their counters.
  virtual void PlayClaimAnimation(int bonusCoins);
  // Whether what was bought also pays for going on in a lost level.
  virtual bool IncludesEgo() const { return Package().FreeContent; }

 private:
  static Routine Run(std::shared_ptr<BasePurchaseFlowController> flow, PurchaseCallback onCompleted);
  Routine Purchase(PurchaseCallback onCompleted);
  void OfferWayOut(const StepwiseResult<BillingResult>& result) const;
  PurchaseRequest _request;
};

// How packages of one type are sold. Each lists itself:
//   const Listed<PurchaseKind> Pass{{ShopPackageType::RivetPass,
//                                    PurchaseKind::Flow<RivetPassPurchaseFlowController>, ActivatePremium}};
struct PurchaseKind {
  ShopPackageType At;
  std::shared_ptr<BasePurchaseFlowController> (*CreateFlow)();
  // Stores what the purchase changes beside the goods: the offer is bought, the pass is open. Runs in the write that
  // grants the goods, also when the store delivers again what was paid before a kill. `offerId` is the package's
  // OfferId, or -1 if that is not known any more. False if this player has nothing that the purchase could be for. He
  // then gets what an offer of that price usually holds; for the season pass there is no such thing, so nothing is
  // granted, and the store keeps the purchase.
  bool (*MarkAsPaid)(int64_t offerId) = [](int64_t) { return true; };

  template <class T>
  static std::shared_ptr<BasePurchaseFlowController> Flow() {
    return std::make_shared<T>();
  }
};
}  // namespace game
