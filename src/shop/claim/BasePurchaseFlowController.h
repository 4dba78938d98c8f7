#pragma once
#include "foundation/containers/Listed.h"
#include "foundation/tasks/StepwiseResult.h"
#include "shop/catalogue/ShopPackages.h"

namespace game {
struct PurchaseRequest {
  ShopPackage Package;
  game::ShopType ShopType{};
  ShopTrigger Trigger{};
  std::string From = {};  // where it was, for statistics; without it ShopType says so
};

// One purchase with money, from the tap on a price to the last landed coin:
//   BasePurchaseFlowController::Start({package, ShopType::ShopPage, ShopTrigger::Shop}, {this, ...});
// Coins, bundles and flash offers are sold as it stands here. What is sold otherwise derives its own, and overrides the
// steps in which it differs.
class BasePurchaseFlowController : public RoutineOwner {
 public:
  // Who has begun it may go meanwhile: the player gets his things, and only `onCompleted` falls silent. One purchase
  // runs at a time, and another one is refused without an answer.
  static void Start(PurchaseRequest request, PurchaseCallback onCompleted = {});
  static bool IsRunning();

 protected:
  const PurchaseRequest& Request() const { return _request; }
  const ShopPackageBase& Package() const { return *_request.Package; }
  // A row of offers in a dialog that sells something itself: there messages are short, and open no dialog.
  bool IsFromBanner() const;

  // The steps, in their order.

  // Whether the player really wants it. No ends the purchase without an answer.
  virtual Routine ConfirmPurchase(StepwiseResult<bool> isConfirmed);
  // Above the choice between two stores, where there is one.
  virtual std::string GetStoreSelectionTitle() const { return Package().LocalizedName(); }
  // Whether the game server agrees, for what is sold once. No means that it is not for sale, and nothing was paid.
  virtual Routine AskServer(StepwiseResult<bool> maySell);
  // What is paid is the player's now. Ends when he has closed the dialog. None of the coins of a web store's present
  // come with other stores.
  virtual Routine ShowResult(BillingResult result, int bonusCoins);
  // After a success: at home his things fly to where they are counted.
  virtual void PlayClaimAnimation(int bonusCoins);
  // Whether what was bought also pays for going on in a lost level.
  virtual bool IncludesEgo() const { return Package().FreeContent; }

 private:
  static Routine Run(std::shared_ptr<BasePurchaseFlowController> flow, PurchaseCallback onCompleted);
  Routine Purchase(PurchaseCallback onCompleted);
  Routine LimitWait(StepwiseResult<BillingResult> result, bool isPlayerAsked);
  PurchaseRequest _request;
};

// How packages of one type are sold. Each lists itself:
//   const Listed<PurchaseKind> Pass{{ShopPackageType::RivetPass,
//                                    PurchaseKind::Flow<RivetPassPurchaseFlowController>, ActivatePremium}};
struct PurchaseKind {
  ShopPackageType At;
  std::shared_ptr<BasePurchaseFlowController> (*CreateFlow)();
  // Stores what the purchase changes beside the goods: the offer is bought, the pass is open. It runs in the same write
  // as they, also when the store delivers again what was paid before a kill. It is told the package's OfferId, or -1
  // where nobody knows it any more. False: this player has nothing that it could be for. Then nothing is granted, and the
  // store keeps the purchase.
  bool (*MarkAsPaid)(int64_t offerId) = [](int64_t) { return true; };

  template <class T>
  static std::shared_ptr<BasePurchaseFlowController> Flow() {
    return std::make_shared<T>();
  }
};
}  // namespace game
