#pragma once
#include <string>

#include "engine/core/Callback.h"
#include "foundation/scopes/ServiceScope.h"

namespace game {
class AutoScrollCenterAttractScrollableArea;

// Why the shop or an offer opened. The names are stored and sent to analytics, so they must not change. The boosters
// stand in the order of their InventoryType.
enum class ShopTrigger {
  Shop,
  RefillPrelevel,
  RefillLevelRetry,
  RefillLifePanel,
  TimeBoosterPurchase,
  LightningBoosterPurchase,
  MagnetBoosterPurchase,
  UndoBoosterPurchase,
  ShuffleBoosterPurchase,
  FreezeBoosterPurchase,
  TimeEGO,
  SpaceEGO,
  TeamCreate,
  NicknameChange,
  Inbox,
  OfferDisplay,
  OfferAutoShow
};

// Where something is sold for money.
enum class ShopType {
  ShopPage,
  ShopDialogShort,
  ShopDialogFull,
  ShopEgoBanner,
  ShopOutOfLivesBanner,
  ShopInboxBanner,
  OfferDialog
};

// How a purchase has ended. `None` means that no store has answered.
enum class BillingResult {
  None = -1,
  Success = 1,
  MoneyNotTaken,
  Canceled,
  TechnicalProblem,
  PurchaseInProgress,
  PurchasePending
};

constexpr const char* NameOf(BillingResult result) {
  constexpr const char* names[] = {
      "None", "", "Success", "MoneyNotTaken", "Canceled", "TechnicalProblem", "PurchaseInProgress", "PurchasePending"};
  return names[int(result) + 1];
}

struct PurchaseResult {
  game::BillingResult BillingResult = game::BillingResult::None;
  bool IncludesEgo = false;  // what was bought also pays for going on in a lost level

  bool IsPurchaseSuccessful() const { return BillingResult == game::BillingResult::Success; }
  bool IsEgoBoughtFree() const { return IncludesEgo && IsPurchaseSuccessful(); }
};
using PurchaseCallback = Callback<const PurchaseResult&>;

// The interface of the shop for all features that sell something for coins. The shop itself, which needs to know home,
// levels and events, implements it and registers as this service in the application scope.
class ShopService : public Life, public IService {
 public:
  // Null while there is no shop.
  static ShopService* Find();

  // Opens the shop. `onCompleted` is called after each purchase there, whatever its result. After a successful one the
  // shop is already closing.
  virtual void TriggerShopDialog(ShopTrigger trigger, PurchaseCallback onCompleted = {}) = 0;

  // A row of offers inside a dialog that sells something itself.
  struct BannerRow {
    AutoScrollCenterAttractScrollableArea& Area;  // of "Kit/Carousel"
    ShopType Place;
    ShopTrigger Trigger;
    std::string From;  // where it is, for the statistics of the season pass
    int Price;         // of what the dialog sells, in coins; some offers are only for players who cannot pay it
    PurchaseCallback OnCompleted;
  };
  // Called once, when the dialog is set up. Offers whose pictures are still being downloaded are left out.
  virtual void FillBannerRow(const BannerRow& row) = 0;

  // Opens the shop for a player who cannot pay, and calls `onBought` when he has bought something there. Without a
  // shop, the coin counter shakes instead.
  //   if (!TryPay()) return ShopService::OfferCoins(trigger, {this, [this](const PurchaseResult&) { Buy(); }});
  static void OfferCoins(ShopTrigger trigger, PurchaseCallback onBought);
};
}  // namespace game
