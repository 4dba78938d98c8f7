#pragma once
#include "engine/tweens/Tween.h"
#include "events/marathon/MarathonEventService.h"
#include "foundation/tasks/Task.h"
#include "mainscene/displays/DisplayBase.h"
#include "player/DelayedRewardService.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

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

  // Shows what a won level has brought. Returns how many seconds of game time the keys take, unless they are hurried.
  // The bar may go on for longer.
  float PlayCollectSequence(const MarathonEventService::LevelResult& level);
  bool ProgressAnimationPlaying() const { return _keys.IsActive() || _filling.IsRunning(); }
  void SetSpeedMultiplier(float speedMultiplier);

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateRemainingTime() override;
  void TryLoadEventData();
  // Shows the present event, as it was before the last level if that has yet to be shown.
  void ShowEvent();
  void ShowProgress(float value, int target);
  void ShowReward(const MarathonEventData& event, int step);

  // A won level on its way to the bar. It is shown as it was won, whatever has become of the event.
  struct Gain {
    MarathonEventService::LevelResult Level;
    std::vector<DelayedRewardHold> Shares = {};  // of its rewards
  };
  Sequence AddCounter(Vec3 place);
  Sequence FlightOf(SceneObject& key, int index);
  void OnKeyArrived(bool isFirst);
  void OnKeysEnded();
  Routine FillBar(Gain gain);
  Tween FillTo(int from, int to, int target);
  Routine GiveReward(MarathonEventService::Row row, int step, RewardData reward);
  static float PayFrom(Vec3 place, const RewardData& reward);

  Ref<SpriteRenderer> _barFill;
  Ref<TypesetterTemplate> _infoText;
  Ref<StickerRewardDisplay> _rewardDisplay;
  Ref<MarathonKeyIcon> _keyIcon;
  Ref<ParticleSystem> _rewardChangeParticle;
  Subscription _eventChanged;
  Ref<SceneObject> _flying;  // holds all that flies
  Sequence _keys, _keyHit;
  Tween _bar, _glow;
  Gain _gain;  // until the first key arrives
  Task _filling;
  float _speedMultiplier = 1;
  FIELDS(DisplayBase, _barFill, _infoText, _rewardDisplay, _keyIcon, _rewardChangeParticle)
};
}  // namespace game
