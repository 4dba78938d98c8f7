#pragma once
#include "shop/catalogue/ShopSale.h"
#include "ui/scroll/PoolableScrollEntry.h"

namespace game {
class DeactivatableActionButton;
class TypesetterTemplate;

// A package at the place where it is shown.
struct ShopEntryData final : PoolableScrollEntryData {
  ShopEntryData(ShopPackage package, ShopPlace place, PurchaseCallback onPurchaseResult, int sortingOffset)
      : Package(std::move(package)),
        Place(std::move(place)),
        OnPurchaseResult(std::move(onPurchaseResult)),
        SortingOffset(sortingOffset) {}
  const ShopPackage Package;
  const ShopPlace Place;
  const PurchaseCallback OnPurchaseResult;
  const int SortingOffset;  // lifts the view above the dialog in which it stands
};

// A row of the shop, or a banner in another dialog: what is sold, and a button with its price. Each kind of package
// derives its own and shows in CreateInnerViews what is in it.
class ShopEntryBase : public PoolableScrollEntryView<ShopEntryData> {
 public:
  // The template of its view.
  static ShopEntryBase& Original(const ShopEntry& entry);
  void Initialize(const std::shared_ptr<ShopEntryData>& data) final;
  void OnRecycle() override;

 protected:
  const ShopEntryData& Data() const { return *_data; }
  virtual void CreateInnerViews(const ShopPackageBase& package) = 0;
  virtual std::string PriceText() const;
  // Starts the purchase by default.
  virtual void OnPurchaseButton();
  // A grey button can still be pressed, to tell why it is grey.
  void SetButtonActiveState(bool isActive);

 private:
  Ref<TypesetterTemplate> _priceText;
  Ref<DeactivatableActionButton> _purchaseButton;
  std::shared_ptr<ShopEntryData> _data;
  Subscription _pricesChanged;
  FIELDS(PoolableScrollEntryView, _priceText, _purchaseButton)
};
}  // namespace game
