#pragma once
#include <vector>

#include "foundation/scopes/Service.h"
#include "shop/catalogue/ShopSale.h"
#include "shop/flash/FlashOfferFeatureData.h"

namespace game {
// A deal for some minutes, for who lacks coins to go on or has no lives: a banner in the dialog that sells these. It
// comes to who has gone without for a while, and then not for long.
class FlashOfferService final : public Service<FlashOfferService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  // An empty text changes nothing.
  void OnFlashOfferDataReceived(const std::string& json, int version);

  // The offer for the dialog that is opening, which counts as shown; null where there is none. `price` is what the
  // player cannot pay there.
  std::shared_ptr<const OfferPackage> TryGetFlashOfferAndSetAsSeen(ShopTrigger trigger, int price);
  // The last one that was shown, where that is its product.
  ShopPackage GetActivePackage(const std::string& productId) const;

 private:
  bool AreBaseConditionsMet(const FlashOfferFeatureData& data, FlashOfferType type) const;
  void Count(int time, int space);
  static void SetAsSeen(FlashOfferType type);
  static void Report(const OfferPackage& package, const FlashOfferFeatureData& data, const FlashOfferData& offer,
                     const std::string& segment, FlashOfferType type, ShopTrigger trigger);

  int _sessionFailCount = 0;  // offers to go on that the player has not taken since the game began
  std::shared_ptr<const OfferPackage> _active;
  std::vector<Subscription> _subscriptions;
};
}  // namespace game
