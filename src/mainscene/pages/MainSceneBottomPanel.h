#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class BottomPanelButton;
class ImpassableActionButton;
struct HomePageEntry;

// The bar below the pages, with a button for each. It stays with the camera. A tab marks the current page, has more
// room than the others, and follows the finger that drags the pages.
class MainSceneBottomPanel final : public Component {
 public:
  void Initialize(const std::vector<HomePageEntry>& pages);
  void Resize();

  void ChangePage(int pageIndex, bool animated);
  // Moves the tab when a finger has dragged the pages by that part of the screen's width.
  void MoveHighlightClamped(float screenMovePercentage);
  void StopPageTransition() { _slideSequence.Kill(); }

  // Updates the badges on all buttons.
  void UpdateMarks();
  // Null if there is no such page.
  BottomPanelButton* GetButton(int pageIndex) const;
  // The height of its upper edge in the world. Pages end there.
  static float GetSafePoint();

 private:
  Ref<SpriteRenderer> _background, _highlight;
  Ref<ImpassableActionButton> _touchBlocker;
  std::vector<Ref<BottomPanelButton>> _buttons;  // from left to right
  int _pageIndex = 0;
  float _activeWidth = 0, _inactiveWidth = 0;
  Sequence _slideSequence;
  FIELDS(Component, _background, _highlight, _touchBlocker)
};
}  // namespace game
