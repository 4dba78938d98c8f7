#pragma once
#include "engine/core/Routine.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class MarathonKeyIcon;
class RewardRoad;
class StickerRewardDisplay;

// How far the player has come in the key challenge, and the whole road of rewards, the greatest one on top. The dialog
// has the colour of the keys.
class MarathonInfoDialog final : public DialogBase {
 public:
  // With `isAfterTutorial` the player first sees the road from its beginning to its end.
  static void Open(bool isAfterTutorial = false);
  void Initialize(bool isAfterTutorial);

 protected:
  void OnShowAnimationCompleted() override;

 private:
  void ShowProgress();
  void ShowRewards();
  Routine ShowWholeRoad();
  void UpdateRemainingTime();

  Ref<ActionButton> _closeButton, _infoButton;
  Ref<RewardRoad> _road;
  Ref<SpriteRenderer> _barFill;
  Ref<TextRenderer> _infoText, _remainingTimeText, _grandPrizeCoinAmount;
  Ref<StickerRewardDisplay> _currentReward;
  Ref<MarathonKeyIcon> _keyIcon;
  Subscription _secondPassed;
  Ref<SceneObject> _timer;
  bool _isShowingRoad = false;
  FIELDS(DialogBase, _closeButton, _infoButton, _road, _barFill, _infoText, _remainingTimeText, _grandPrizeCoinAmount,
         _currentReward, _keyIcon, _timer)
};
}  // namespace game
