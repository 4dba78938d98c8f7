// The rows of the shop's list for what it always sells.
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/RewardDisplayUtils.h"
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

// "x3" below a booster, "6h" below free lives.
class ShopBundleItem final : public Component {
 public:
  void Initialize(const RewardData& item) {
    _icon->SetSprite(RewardDisplayUtils::Instance().GetItemSprite(item.RewardType));
    _amount->SetText(RewardDisplayUtils::GetAmountText(item));
  }

 private:
  Ref<SpriteRenderer> _icon;
  Ref<TypesetterTemplate> _amount;
  FIELDS(Component, _icon, _amount)
};
COMPONENT(ShopBundleItem);

class ShopBundle final : public ShopEntryBase {
  void CreateInnerViews(const ShopPackageBase& package) override {
    const auto& bundle = dynamic_cast<const BundlePackage&>(package);
    _bundleName->SetText(bundle.LocalizedBundleName());
    _coinAmount->SetText(LocalizationUtils::ToGroupedString(bundle.Coins));
    _icon->SetSprite(PictureAt(_bundleSprites, bundle.IconIndex));
    using enum BundlePackage::Badge;
    _redBadge->SetActive(bundle.CurrentBadge == LimitedOffer || bundle.CurrentBadge == BestPrice);
    _purpleBadge->SetActive(bundle.CurrentBadge == MostPopular);
    ShowItems(bundle.Items);
  }
  // In one row, or in two where they are many.
  void ShowItems(const std::vector<RewardData>& items) {
    const size_t count = std::min(items.size(), _items.size());
    const size_t first = count > 4 ? (count + 1) / 2 : count;
    for (size_t i = 0; i < _items.size(); ++i) {
      _items[i]->Object().SetActive(i < count);
      if (i >= count) continue;
      const bool isBelow = i >= first;
      const size_t place = isBelow ? i - first : i, inRow = isBelow ? count - first : first;
      constexpr float width = 1.15f, height = 1.05f;
      _items[i]->Object().SetLocalPosition(
          {width * (float(place) - float(inRow - 1) / 2), count > first ? (isBelow ? -height : 0.f) : -height / 2, 0});
      _items[i]->Initialize(items[i]);
    }
  }

  Ref<TypesetterTemplate> _bundleName, _coinAmount;
  Ref<SpriteRenderer> _icon;
  Ref<SceneObject> _redBadge, _purpleBadge;
  std::vector<Ref<ShopBundleItem>> _items;
  Pictures _bundleSprites;
  FIELDS(ShopEntryBase, _bundleName, _coinAmount, _icon, _redBadge, _purpleBadge, _items, _bundleSprites)
};
COMPONENT(ShopBundle);
}  // namespace
}  // namespace game
