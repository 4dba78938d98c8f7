#pragma once
#include "levels/session/LevelStartUtils.h"
#include "ui/dialogs/PayingDialog.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class AutoScrollCenterAttractScrollableArea;
class DeactivatableActionButton;
class TextWithHeartComponent;

// Lives for coins, or from the inbox, for players who have none left or would like more.
class OutOfLivesDialog final : public PayingDialog {
 public:
  // `onLifeRefill` runs when the player has got lives here.
  static void Open(ShownFromType shownFrom, Callback<> onLifeRefill = {});
  void Initialize(ShownFromType shownFrom, Callback<> onLifeRefill);

 protected:
  void PlayShowAnimation() override;

 private:
  void UpdateFreeLivesText();
  void UpdateLives();
  void OnFreeLivesClicked();
  void UseInboxLives();
  void Refill();
  void OnShopPurchase();

  Ref<DeactivatableActionButton> _freeLivesButton;
  Ref<ActionButton> _refillButton, _quitButton;
  Ref<TextRenderer> _titleText, _lifeAmountText, _nextLifeTimeText, _refillCostText;
  Ref<TextWithHeartComponent> _textWithHeartComponent;
  Ref<AutoScrollCenterAttractScrollableArea> _offers;
  bool _isInLevel = false;  // set by the template
  ShownFromType _shownFrom{};
  Callback<> _onLifeRefill;
  int _availableInboxCount = 0;
  Subscription _remainingTimeChanged, _inboxChanged;
  FIELDS(PayingDialog, _freeLivesButton, _refillButton, _quitButton, _titleText, _lifeAmountText, _nextLifeTimeText,
         _refillCostText, _textWithHeartComponent, _offers, _isInLevel)
};
}  // namespace game
