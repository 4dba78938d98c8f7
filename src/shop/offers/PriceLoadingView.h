#pragma once
#include "engine/scene/Component.h"
#include "shop/catalogue/ShopPackages.h"

namespace game {
class ActionButton;
class LoadingAnimationContainer;

// A wheel in place of an offer's price until the store has told it. Meanwhile the button cannot be pressed.
class PriceLoadingView final : public Component {
 public:
  void Initialize(ShopPackage package);

 private:
  Routine WaitForPrice(ShopPackage package);
  void ShowLoading(bool show);

  Ref<ActionButton> _button;
  Ref<SceneObject> _price;
  Ref<LoadingAnimationContainer> _wheel;
  FIELDS(Component, _button, _price, _wheel)
};
}  // namespace game
