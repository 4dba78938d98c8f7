#pragma once
#include <functional>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class Renderer;
}

namespace game {
class ActionButton;

// A round button that switches a setting. A line across it says that it is off.
class DialogToggle : public Component {
 public:
  // Each press calls `onToggle` with the state. While the toggle is locked or disabled, that is the old state.
  void Initialize(bool initialState, Callback<bool> onToggle, std::function<bool()> isToggleLocked = {});
  // Shows the toggle as off for good, for settings that this device does not support.
  void Disable();
  bool State() const { return _state; }

 private:
  void Press();
  void UpdateView();

  Ref<ActionButton> _actionButton;
  Ref<Renderer> _redLineSprite;
  bool _state = false, _isDisabled = false;
  Callback<bool> _onToggle;
  std::function<bool()> _isToggleLocked;
  FIELDS(Component, _actionButton, _redLineSprite)
};
}  // namespace game
