#pragma once
#include "engine/tweens/Tween.h"
#include "mainscene/displays/EventDisplayBase.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
// The tile of the season pass: a ring that fills up to the next rivet, and the number of rewards that wait.
class RivetPassEventDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override;
  void Destroyed() override;
  bool IsReadyToClaim() override;

 private:
  void GetTouchAction(bool isAfterTutorial) override;
  void UpdateRemainingTime() override;
  void UpdateView() override;
  void TryLoadEventData();
  void UpdateIndicator();
  void ShowFill(float ratio);

  Ref<SpriteRenderer> _ring;
  std::vector<Subscription> _subscriptions;
  int _shownProgress = 0;    // behind the real one until the stars of the last level have arrived
  bool _asksToOpen = false;  // to claim the reward that the last level has reached
  float _fill = 0;
  Tween _fillTween;
  FIELDS(EventDisplayBase, _ring)
};
}  // namespace game
