#pragma once
#include <span>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace game {
class ShopBundleItem;

// The things in a package, each with its amount: in one row, or in two if there are many.
class PackageItemsView final : public Component {
 public:
  void Show(std::span<const RewardData> items);

 private:
  std::vector<Ref<ShopBundleItem>> _items;
  int _mostInRow = 4;
  Vec2 _step{1.2f, 1.15f};
  FIELDS(Component, _items, _mostInRow, _step)
};
}  // namespace game
