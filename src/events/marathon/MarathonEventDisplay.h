#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/tasks/Task.h"
#include "mainscene/displays/DisplayBase.h"
#include "player/RewardData.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class MarathonKeyIcon;
class StickerRewardDisplay;
class TypesetterTemplate;

// The tile of the key challenge, a wide one above all others: how many keys lead to the next reward, and which one that
// is. The keys of a won level fly into it, and the bar fills and pays, step by step.
class MarathonEventDisplay final : public DisplayBase {
 public:
  void Initialize(int order) override;
  void Destroyed() override;

  // Returns how many seconds the keys take at speed 1. The bar may go on for longer.
  float PlayCollectSequence(int keyCount);
  bool ProgressAnimationPlaying() const { return _keys.IsActive() || _filling.IsRunning(); }
  void SetSpeedMultiplier(float speedMultiplier);

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateRemainingTime() override;
  void TryLoadEventData();
  // As it was before the last level, which has yet to be shown.
  void ShowLastProgress();
  void ShowProgress(float value, int target);
  void ShowReward(int step);

  Sequence AddCounter(Vec3 place, int keyCount);
  Sequence FlightOf(SceneObject& key, int index, int keyCount);
  void OnKeyArrived(bool isFirst, int keyCount);
  void OnKeysEnded();
  Routine FillBar(int keyCount);
  Tween FillTo(int from, int to, int target);
  Routine GiveReward(int step, RewardData reward);

  Ref<SpriteRenderer> _barFill;
  Ref<TypesetterTemplate> _infoText;
  Ref<StickerRewardDisplay> _rewardDisplay;
  Ref<MarathonKeyIcon> _keyIcon;
  Subscription _eventChanged;
  Ref<SceneObject> _flying;  // holds all that flies
  Sequence _keys, _keyHit;
  Tween _bar, _glow;
  bool _hasKeyArrived = false;
  Task _filling;
  float _speedMultiplier = 1;
  FIELDS(DisplayBase, _barFill, _infoText, _rewardDisplay, _keyIcon)
};
}  // namespace game
