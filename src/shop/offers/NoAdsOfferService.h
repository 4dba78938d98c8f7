#pragma once
#include "player/ControllerInjectorBase.h"
#include "shop/catalogue/ShopPackages.h"
#include "shop/offers/OfferViews.h"

namespace game {
// Sells the game without ads, together with some items. A player who has seen an ad can buy it, once and for ever.
class NoAdsOfferService final
    : public ControllerInjectorBase<NoAdsOfferService, ServiceScopeType::ApplicationScope, ListenerPlace::Offers> {
 public:
  void Initialize() override;
  void OnMainSceneInitialize() override { TryInitializeOffer(); }
  // An empty text takes the offer back.
  void OnNoAdsInfoReceived(const std::string& json, int version);

  bool IsOpenAndAvailable() const;
  // Null if the server sells none.
  const std::shared_ptr<const OfferPackage>& Package() const { return _package; }
  const OfferViews& Views() const { return _views; }
  void ShowOfferDialog(ShopTrigger trigger);

  Event<> OfferChanged;

 private:
  void TryInitializeOffer();
  void OnAdShown();

  std::shared_ptr<const OfferPackage> _package;
  OfferViews _views;
  int _unlockLevel = 0;
  int _adAmountToForceShow = 0, _adCount = 0;  // its dialog opens by itself after so many ads
  std::vector<Subscription> _subscriptions;
};
}  // namespace game
