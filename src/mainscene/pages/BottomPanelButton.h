#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class BoxCollider;
class SpriteRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class IndicatorView;
class TypesetterTemplate;
struct HomePageEntry;
struct IndicatorData;

// Leads to one page. While that page is shown the picture is larger and rises from the bar.
class BottomPanelButton : public Component {
 public:
  void Initialize(const HomePageEntry& page);
  int PageIndex() const { return _pageIndex; }
  // How wide the button is on the bar while its page is the current one, and while it is not.
  void SetWidths(float active, float passive);
  void UpdateMark();
  // `state` tells whether its page is the current one.
  void EnableButton(bool state, bool animated);

 private:
  int _pageIndex = 0;
  IndicatorData (*_mark)() = nullptr;
  Ref<ActionButton> _actionButton;
  Ref<BoxCollider> _collider;
  Ref<SpriteRenderer> _icon;
  Ref<TypesetterTemplate> _activeLabel, _passiveLabel;
  Ref<IndicatorView> _indicator;
  bool _isEnabled = false;
  Sequence _change;
  FIELDS(Component, _actionButton, _collider, _icon, _activeLabel, _passiveLabel, _indicator)
};
}  // namespace game
