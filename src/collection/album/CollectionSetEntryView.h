#pragma once
#include "collection/cards/CardCatalogue.h"
#include "engine/core/Event.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class IndicatorView;
class InteractableObject;
class RewardDisplay;

// A set in the album: its picture, its reward, and how many of its nine cards the player has. A tap opens it.
class CollectionSetEntryView final : public Component {
 public:
  void Initialize(SetId set);
  // Shows the set as it is now, after cards have come or the album was emptied.
  void Refresh();
  // Shows that many cards. Fractions are for a bar that moves from one number to the next.
  void ShowProgress(float cards);
  void ShowCompleted(bool isCompleted);

  // These count the cards that have come since the player last looked at the set. Those that come while he looks at the
  // album keep their mark until his next visit.
  void OnNewCardAdded();
  void HideNewCards();
  void OnPageSelected() { _isSeen = true; }
  void OnPageDeselected();

  // The entry takes touches only inside of `area`, or everywhere if that is null.
  void SetTouchArea(InteractableObject* area);
  Event<> SetEntryPressed;

 private:
  void ShowNewCards();

  Ref<TextRenderer> _setNameText, _progressText;
  Ref<ActionButton> _actionButton;
  Ref<SpriteRenderer> _progressBarFill, _setIllustration;
  Ref<SceneObject> _completedIcon, _progressBarContainer;
  std::vector<Ref<SpriteRenderer>> _setEntryBackgrounds;
  Ref<IndicatorView> _newCardIndicator;
  Ref<RewardDisplay> _rewardDisplay;
  float _fullBarWidth = 2.13f;

  SetId _set{1};
  int _newCards = 0;
  bool _isSeen = false;
  FIELDS(Component, _setNameText, _progressText, _actionButton, _progressBarFill, _setIllustration, _completedIcon,
         _progressBarContainer, _setEntryBackgrounds, _newCardIndicator, _rewardDisplay, _fullBarWidth)
};
}  // namespace game
