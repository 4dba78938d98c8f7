#pragma once
#include "mainscene/displays/EventDisplayBase.h"

namespace engine {
class TextRenderer;
}

namespace game {
// The tile of the helmet rush: a flag with the player's rank, which swings when helmets arrive.
class HelmetRushEventDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override;
  void Destroyed() override;
  bool IsReadyToClaim() override;
  void SetSpeedMultiplier(float speedMultiplier) override;

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateRemainingTime() override;
  void UpdateView() override;
  void PlayHitEffect() override;
  void TryLoadEventData();
  void UpdateVisuals();
  void UpdateRankView();
  Sequence SwingFlag();
  // Shows the multiplier of the won level, and then that of the next one.
  Sequence ChangeMultiplier(int from, int to);

  Ref<SceneObject> _flag, _flagIcon, _multiplier;
  Ref<TextRenderer> _rankText, _multiplierText;
  Sequence _swinging, _changing;
  float _speedMultiplier = 1;
  bool _asksToClaim = false;  // since the last level has brought step rewards, until they are claimed
  Subscription _eventChanged;
  FIELDS(EventDisplayBase, _flag, _flagIcon, _multiplier, _rankText, _multiplierText)
};
}  // namespace game
