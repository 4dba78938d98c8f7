#pragma once
#include "abtest/SegmentVariantRelatedDataResolverService.h"
#include "backend/CommandGroup.h"
#include "player/ControllerInjectorBase.h"
#include "shop/webstore/WebStoreData.h"

namespace game {
// Whether the player may buy in the web store, and what he gets on top there. The server decides it by his segments and
// tests, and by a switch for a share of all players.
class WebStoreDataService final
    : public ControllerInjectorBase<WebStoreDataService, ServiceScopeType::ApplicationScope, ListenerPlace::Offers>,
      public ISegmentVariantRelatedDataSource {
 public:
  void Initialize() override;
  void OnMainSceneInitialize() override;
  static void AddGetWebStoreDataCommand(CommandList& commands);
  // An empty text changes nothing.
  void OnWebStoreDataReceived(const std::string& json, int version);

  bool IsEnabled() const;
  bool IsWebStoreEnabledFor(const ShopPackageBase& package) const;
  bool IsFirstPurchaseEnabled(const ShopPackageBase& package) const;
  int GetBonusCoins(const ShopPackageBase& package, bool isFirstPurchase) const;

  // Raised when the web store may sell other packages.
  Event<> OnChanged;

 private:
  std::string FeatureData() const override;
  void OnDataResolved(const std::optional<std::string>& data) override;
  std::optional<WebStoreData> _data;
};
}  // namespace game
