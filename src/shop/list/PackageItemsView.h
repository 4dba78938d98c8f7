#pragma once
#include <span>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "player/RewardData.h"

namespace game {
class ShopBundleItem;

// The things in a package, each with its amount: in one row, or in two if there are many. They get smaller where a row
// would be too long.
class PackageItemsView final : public Component {
 public:
  void Show(std::vector<RewardData> items);

 private:
  std::vector<Ref<ShopBundleItem>> _items;
  int _mostInRow = 4;
  float _mostWidth = 100;
  Vec2 _step{1.2f, 1.15f};
  FIELDS(Component, _items, _mostInRow, _mostWidth, _step)
};
}  // namespace game
