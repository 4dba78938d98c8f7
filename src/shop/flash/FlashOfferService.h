#pragma once
#include <vector>

#include "foundation/scopes/Service.h"
#include "shop/catalogue/ShopSale.h"
#include "shop/flash/FlashOfferFeatureData.h"

namespace game {
// A deal for some minutes, for a player who lacks the coins to go on or to fill up his lives: a banner in the dialog
// that sells these. It comes when he has left several offers unbought, and then not again for a while.
class FlashOfferService final : public Service<FlashOfferService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  // An empty text changes nothing.
  void OnFlashOfferDataReceived(const std::string& json, int version);

  // The offer for the dialog that is opening, which then counts as seen; null if there is none. `price` is what that
  // dialog asks for, in coins.
  std::shared_ptr<const OfferPackage> TryGetFlashOfferAndSetAsSeen(ShopTrigger trigger, int price);
  // The last offer that was shown, if it sells this product; else null.
  ShopPackage GetActivePackage(const std::string& productId) const;

 private:
  // Why the player gets no flash offer now; empty if he may get one.
  std::string FindObstacle(const FlashOfferFeatureData& data, FlashOfferType type) const;
  void Count(int time, int space);
  static void SetAsSeen(FlashOfferType type);
  static void Report(const OfferPackage& package, const FlashOfferFeatureData& data, const FlashOfferData& offer,
                     const std::string& segment, FlashOfferType type, ShopTrigger trigger);

  int _sessionFailCount = 0;  // offers to go on left unbought since the game started
  std::shared_ptr<const OfferPackage> _active;
  std::vector<Subscription> _subscriptions;
};
}  // namespace game
