#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class BoxCollider;
}

namespace game {
class ActionButton;

// Leads to one page. While that page is shown the picture is larger and rises from the bar.
class BottomPanelButton : public Component {
 public:
  void Initialize();
  int PageIndex() const { return _pageIndex; }
  void SetWidth(float width);
  // Whether its page is the current one.
  void EnableButton(bool state, bool animated);

 private:
  int _pageIndex = 0;
  Ref<ActionButton> _actionButton;
  Ref<BoxCollider> _collider;
  Ref<SceneObject> _icon, _activeLabel, _passiveLabel;
  bool _isEnabled = false;
  Sequence _change;
  FIELDS(Component, _pageIndex, _actionButton, _collider, _icon, _activeLabel, _passiveLabel)
};
}  // namespace game
