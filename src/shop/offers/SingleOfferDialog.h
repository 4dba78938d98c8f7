#pragma once
#include "shop/offers/SingleOffer.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class DeactivatableActionButton;
class DialogTimer;
class PackageItemsView;
class PriceLoadingView;
class TypesetterTemplate;

// An offer as a parcel that was packed for the player.
class SingleOfferDialog final : public DialogBase {
 public:
  // Opens an available offer, which then counts as seen. `onClose` is called when the player has closed it without
  // paying.
  static void Open(SingleOffer& offer, ShopTrigger trigger, Callback<> onClose = {});
  // Opens any other offer with its own template.
  static void Open(const Template& view, std::shared_ptr<const OfferPackage> package, ShopTrigger trigger,
                   Callback<> onClose = {});
  void Initialize(std::shared_ptr<const OfferPackage> package, ShopTrigger trigger, Callback<> onClose);
  void Close(bool animate = true) override;

 private:
  void Buy(ShopTrigger trigger);

  Ref<TypesetterTemplate> _title, _priceText, _badgeText, _coinAmount;
  Ref<SceneObject> _badge, _coins;
  Ref<PackageItemsView> _items;
  Ref<DeactivatableActionButton> _purchaseButton;
  Ref<PriceLoadingView> _priceLoading;
  Ref<ActionButton> _closeButton;
  Ref<DialogTimer> _timer;
  std::shared_ptr<const OfferPackage> _package;
  Subscription _pricesChanged;
  Callback<> _onClose;
  FIELDS(DialogBase, _title, _priceText, _badgeText, _coinAmount, _badge, _coins, _items, _purchaseButton,
         _priceLoading, _closeButton, _timer)
};
}  // namespace game
