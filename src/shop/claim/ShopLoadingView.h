#pragma once
#include <functional>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "foundation/containers/LockCounter.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class LoadingAnimationContainer;

// The dark with a turning wheel, while somebody takes care of a purchase. Nothing can be touched meanwhile.
class ShopLoadingView final : public Component {
 public:
  // While one is shown, this does nothing.
  static void Show();
  static void Hide();
  // A way out, where nobody takes care of it any more.
  static void ShowCloseButton(std::function<void()> onClosed);
  static void HideCloseButton();

  void Created() override;

 private:
  static ShopLoadingView* Shown();

  Ref<SpriteRenderer> _dark;
  Ref<LoadingAnimationContainer> _wheel;
  Ref<ActionButton> _closeButton;
  std::vector<LockHold> _holds;
  FIELDS(Component, _dark, _wheel, _closeButton)
};
}  // namespace game
