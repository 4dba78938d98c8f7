#include "engine/scene/ComponentClass.h"
#include "engine/tweens/Tween.h"
#include "events/marathon/MarathonEventService.h"
#include "events/marathon/MarathonKeyMultiplierContainer.h"
#include "player/DelayedRewardService.h"
#include "superball/home/PlayButtonSuperBallAnimatorController.h"

namespace game {
// The badge of the double keys on the play button. It appears when the reward hits the button, and disappears when its
// time is over. If that happened during a level, the badge stays for a moment to say so.
class PlayButtonKeyChallengeAnimatorController final : public Component {
 public:
  void Created() override {
    constexpr float hideAnimationDelay = 6.1666665f;
    _secondPassed = TimeService::Instance().OnSecondPass.Subscribe({this, [this] { UpdateState(); }});
    _rewardArrived =
        DelayedRewardService::Instance().OnDelayedRewardsChanged.Subscribe({this, [this](InventoryType type, int) {
      if (type == InventoryType::DoubleKey) UpdateState();
    }});
    _isShown = IsDouble();
    const bool hasEnded = MarathonEventService::Instance().TakeScoreMultiplierEnd() && !_isShown;
    _badge->SetActive(_isShown || hasEnded);
    ShowSparks(_isShown || hasEnded);
    if (hasEnded) _change = Sequence::Create(this).Interval(hideAnimationDelay).Append(Disappear());
  }
  void Destroyed() override { _change.Kill(); }

 private:
  static bool IsDouble() {
    auto& event = MarathonEventService::Instance();
    return event.IsPlaying() && event.RemainingTime() >= 1 && MarathonKeyMultiplierContainer::VisibleTime() >= 1;
  }
  void ShowSparks(bool withBadge) {
    if (_superBall) _superBall->SetKeyChallengeLayersActive(withBadge);
  }
  void UpdateState() {
    if (IsDouble() == _isShown) return;
    _isShown = !_isShown;
    _change.Kill();
    _change = _isShown ? Appear() : Disappear();
  }
  Sequence Appear() {
    _badge->SetActive(true);
    _badge->SetLocalScale(0);
    ShowSparks(true);
    return Sequence::Create(this).Append(Tween::ScaleTo(*_badge, 1, 0.35f).SetEase(Ease::OutBack));
  }
  Sequence Disappear() {
    return Sequence::Create(this).Append(Tween::ScaleTo(*_badge, 0, 0.25f).SetEase(Ease::InBack)).Call({this, [this] {
      _badge->SetActive(false);
      ShowSparks(false);
    }});
  }

  Ref<SceneObject> _badge;
  // The super ball's sparks make room for the badge. Only the button for match levels has them.
  OptionalRef<PlayButtonSuperBallAnimatorController> _superBall;
  bool _isShown = false;
  Sequence _change;
  Subscription _secondPassed, _rewardArrived;
  FIELDS(Component, _badge, _superBall)
};
COMPONENT(PlayButtonKeyChallengeAnimatorController);
}  // namespace game
