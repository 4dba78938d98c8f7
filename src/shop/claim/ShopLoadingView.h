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

// Darkens the screen and shows a turning wheel while a purchase runs. Nothing can be touched meanwhile.
class ShopLoadingView final : public Component {
 public:
  // Does nothing while one is shown already.
  static void Show();
  static void Hide();
  // Gives the player a way out of a purchase that is stuck, after so many seconds. It replaces an earlier one.
  static void ShowCloseButton(std::function<void()> onClosed, float patience = 0);
  static void HideCloseButton();

  void Created() override;

 private:
  static ShopLoadingView* Shown();
  Routine ShowCloseButtonAfter(float patience);

  Ref<SpriteRenderer> _dark;
  Ref<LoadingAnimationContainer> _wheel;
  Ref<ActionButton> _closeButton;
  std::vector<LockHold> _holds;
  RoutineHandle _waiting;
  FIELDS(Component, _dark, _wheel, _closeButton)
};
}  // namespace game
