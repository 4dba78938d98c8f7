#pragma once
#include <vector>

#include "collection/cards/CardCatalogue.h"
#include "ui/dialogs/ScrollableDialogBase.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class RewardDisplay;
class SetCardView;

// One set with its nine cards.
class CollectionSetDialogView final : public Component {
 public:
  void ShowSet(SetId set);
  SetId Set() const { return _set; }
  void HideNewBadges();
  const Ref<ActionButton>& CloseButton() const { return _closeButton; }

 private:
  void ShowTooltip(const Ref<ActionButton>& source, const char* term);

  Ref<TextRenderer> _titleText, _progressText;
  std::vector<Ref<SpriteRenderer>> _frames, _ribbons;  // take the colours of the set
  Ref<SpriteRenderer> _barFill;
  Ref<SceneObject> _progressBarContainer, _completedContainer;
  std::vector<Ref<SetCardView>> _cards;
  Ref<RewardDisplay> _rewardDisplay;
  Ref<ActionButton> _closeButton, _rewardButton, _progressBarButton;
  float _maxBarWidth = 4;

  SetId _set{1};
  FIELDS(Component, _titleText, _progressText, _frames, _ribbons, _barFill, _progressBarContainer, _completedContainer,
         _cards, _rewardDisplay, _closeButton, _rewardButton, _progressBarButton, _maxBarWidth)
};

// The album, opened at one of its sets. Swipes turn its pages.
class CollectionSetDialog final : public ScrollableDialogBase {
 public:
  static void Open(SetId set);
  void Initialize(SetId set);

 protected:
  int ViewCount() const override { return SetId::Count; }
  void SetViewData(SceneObject& view, int index) override;

 private:
  // Null if the page is not one of the three that exist at a time.
  CollectionSetDialogView* ViewOf(int index);

  std::vector<Ref<CollectionSetDialogView>> _pages;
  Subscription _viewChanged;
};
}  // namespace game
