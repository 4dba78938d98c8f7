#pragma once
#include "engine/tweens/Tween.h"
#include "events/jetpackride/JetpackRideEventService.h"
#include "mainscene/displays/EventDisplayBase.h"

namespace engine {
class Animator;
class SpriteRenderer;
}  // namespace engine

namespace game {
// The tile of the jetpack ride: a ring that fills up to the next checkpoint, and the number of rewards that wait.
class JetpackRideEventDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override;
  void Destroyed() override;
  void PlayIdleAnimation() override;
  bool IsReadyToClaim() override;
  void PlayFailEffect() override;

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateRemainingTime() override;
  void UpdateView() override;
  void PlayHitEffect() override;
  void TryLoadEventData();
  void OnInfoDialogOpened();
  void UpdateIndicator();
  void SetFill(float ratio);
  void ShowFill(float ratio);
  void FillTo(float ratio);
  static bool IsOnCheckpoint();

  Ref<SpriteRenderer> _ring;
  Ref<Animator> _animator;
  std::vector<Subscription> _subscriptions;
  JetpackRideEventService::LastLevel _unseen;  // until it is shown, the ring keeps the progress before it
  bool _asksToOpen = false;                    // the tile asks the player to claim a reward that has just come
  bool _isEndSeen = false;                     // the dialog was opened after the end of the event
  float _fill = 0;
  Tween _fillTween;
  FIELDS(EventDisplayBase, _ring, _animator)
};
}  // namespace game
