#include "shop/list/PackageItemsView.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "mainscene/rewards/RewardDisplayUtils.h"

namespace game {
COMPONENT(PackageItemsView);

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

void PackageItemsView::Show(std::vector<RewardData> items) {
  // That there are no more ads has no picture: the offer's title says it.
  std::erase_if(items, [](const RewardData& item) { return item.RewardType == InventoryType::NoAds; });
  const int count = int(std::min(items.size(), _items.size()));
  const int above = count > _mostInRow ? (count + 1) / 2 : count;
  const float firstRow = count > above ? _step.y / 2 : 0;
  const float size = std::min(1.f, _mostWidth / (_step.x * float(std::max(above, 1))));
  for (int i = 0; i < int(_items.size()); ++i) {
    _items[size_t(i)]->Object().SetActive(i < count);
    if (i >= count) continue;
    const bool isAbove = i < above;
    const int place = isAbove ? i : i - above, inRow = isAbove ? above : count - above;
    _items[size_t(i)]->Object().SetLocalPosition(
        Vec3(_step.x * (float(place) - float(inRow - 1) / 2), isAbove ? firstRow : -firstRow, 0) * size);
    _items[size_t(i)]->Object().SetLocalScale(size);
    _items[size_t(i)]->Initialize(items[size_t(i)]);
  }
}
}  // namespace game
