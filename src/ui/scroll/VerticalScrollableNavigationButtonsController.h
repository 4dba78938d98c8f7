#pragma once
#include <functional>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/text/TextRenderer.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"
#include "ui/interactables/ActionButton.h"

namespace game {
class ScrollContent;
class VerticalScrollableArea;

// Two buttons that lead to the ends of a long list, or first to the entry that matters most to the player. They appear
// when the player scrolls, and fade a little later.
class VerticalScrollableNavigationButtonsController : public Component {
 public:
  // `tryGetCenteredEntryIndex` counts from the end of the list; a negative answer means that there is no such entry.
  // The entry is scrolled to y = `line` in the space of the content's parent.
  void Initialize(VerticalScrollableArea& area, ScrollContent& content, std::function<int()> tryGetCenteredEntryIndex,
                  float line = 0);
  // Fades the buttons out now.
  void Hide();
  ActionButton& TopButton() const { return *_topButton; }
  ActionButton& BottomButton() const { return *_bottomButton; }

 private:
  void Show();
  void OnScroll(bool isElastic);
  Routine HideLater();
  void Navigate(bool isTopButton);

  Ref<ActionButton> _topButton, _bottomButton;
  bool _isOnReverseView = false;  // the list begins at the bottom
  bool _isShown = false;
  std::vector<Ref<SpriteRenderer>> _topBottomSprites;
  std::vector<Ref<TextRenderer>> _topBottomTexts;

  Ref<VerticalScrollableArea> _scrollableArea;
  Ref<ScrollContent> _scrollContent;
  std::function<int()> _tryGetCenteredEntryIndex;
  float _line = 0;
  Sequence _buttonDisableSequence;
  RoutineHandle _hiding;
  std::vector<Subscription> _subscriptions;
  FIELDS(Component, _topButton, _bottomButton, _isOnReverseView, _topBottomSprites, _topBottomTexts)
};
}  // namespace game
