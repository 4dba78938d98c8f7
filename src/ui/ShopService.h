#pragma once
#include <string>

#include "engine/core/Callback.h"
#include "foundation/scopes/ServiceScope.h"

namespace game {
class AutoScrollCenterAttractScrollableArea;

// What the player wanted when the shop or an offer opened. The server and the statistics know the numbers and names.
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

// How a purchase has ended. None: before any store had answered.
enum class BillingResult {
  None = -1,
  Success = 1,
  MoneyNotTaken,
  Canceled,
  TechnicalProblem,
  PurchaseInProgress,
  PurchasePending
};

struct PurchaseResult {
  game::BillingResult BillingResult = game::BillingResult::None;
  bool IncludesEgo = false;  // what was bought also pays for going on in a lost level

  bool IsPurchaseSuccessful() const { return BillingResult == game::BillingResult::Success; }
  bool IsEgoBoughtFree() const { return IncludesEgo && IsPurchaseSuccessful(); }
};
using PurchaseCallback = Callback<const PurchaseResult&>;

// The way into the shop, for all who sell something for coins. The shop itself knows home, levels and events, and does
// what is declared here; it registers as this service in the application scope.
class ShopService : public Life, public IService {
 public:
  // Null while there is no shop.
  static ShopService* Find();

  // Opens the shop. `onCompleted` follows each purchase there, whatever its end; after one that has succeeded the shop
  // is closing.
  virtual void TriggerShopDialog(ShopTrigger trigger, PurchaseCallback onCompleted = {}) = 0;

  // A row of offers inside a dialog that sells something itself.
  struct BannerRow {
    AutoScrollCenterAttractScrollableArea& Area;  // of "Kit/Carousel"
    ShopType Place;
    ShopTrigger Trigger;
    std::string From;  // where it is, for the statistics of the season pass
    int Price;         // in coins, of what the dialog sells: some offers are for those who cannot pay it
    PurchaseCallback OnCompleted;
  };
  // Once, when the dialog is set up. Offers whose pictures are still on their way come later.
  virtual void FillBannerRow(const BannerRow& row) = 0;

  // For who cannot pay: opens the shop, and `onBought` follows when he has bought something there. Without a shop the
  // coin counter shakes.
  //   if (!TryPay()) return ShopService::OfferCoins(trigger, {this, [this](const PurchaseResult&) { Buy(); }});
  static void OfferCoins(ShopTrigger trigger, PurchaseCallback onBought);
};
}  // namespace game
