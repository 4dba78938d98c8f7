// The rows of the shop's list for what it always sells.
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "shop/list/PackageItemsView.h"
#include "shop/list/ShopEntryBase.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
using Pictures = std::vector<std::shared_ptr<Sprite>>;
// A server may name a picture that only later versions have.
std::shared_ptr<Sprite> PictureAt(const Pictures& pictures, int index) {
  return pictures.at(std::min(size_t(std::max(index, 0)), pictures.size() - 1));
}

class ShopCoin final : public ShopEntryBase {
  void CreateInnerViews(const ShopPackageBase& package) override {
    _coinAmount->SetText(LocalizationUtils::ToGroupedString(package.Coins));
    _icon->SetSprite(PictureAt(_coinSprites, dynamic_cast<const CoinPackage&>(package).IconIndex));
  }

  Ref<TypesetterTemplate> _coinAmount;
  Ref<SpriteRenderer> _icon;
  Pictures _coinSprites;
  FIELDS(ShopEntryBase, _coinAmount, _icon, _coinSprites)
};
COMPONENT(ShopCoin);

class ShopBundle final : public ShopEntryBase {
  void CreateInnerViews(const ShopPackageBase& package) override {
    const auto& bundle = dynamic_cast<const BundlePackage&>(package);
    _bundleName->SetText(bundle.LocalizedName());
    _coinAmount->SetText(LocalizationUtils::ToGroupedString(bundle.Coins));
    _icon->SetSprite(PictureAt(_bundleSprites, bundle.IconIndex));
    using enum BundlePackage::Badge;
    _redBadge->SetActive(bundle.CurrentBadge == LimitedOffer || bundle.CurrentBadge == BestPrice);
    _purpleBadge->SetActive(bundle.CurrentBadge == MostPopular);
    _items->Show(bundle.Items);
  }

  Ref<TypesetterTemplate> _bundleName, _coinAmount;
  Ref<SpriteRenderer> _icon;
  Ref<SceneObject> _redBadge, _purpleBadge;
  Ref<PackageItemsView> _items;
  Pictures _bundleSprites;
  FIELDS(ShopEntryBase, _bundleName, _coinAmount, _icon, _redBadge, _purpleBadge, _items, _bundleSprites)
};
COMPONENT(ShopBundle);
}  // namespace
}  // namespace game
