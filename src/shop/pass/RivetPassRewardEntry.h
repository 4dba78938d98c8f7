#pragma once
#include "engine/tweens/Tween.h"
#include "shop/pass/RivetPassRewardDisplay.h"

namespace engine {
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace game {
// A piece of the strap with its rivet, and the rewards beside it: one of each path, or an extra one behind the last
// rivet.
class RivetPassRewardEntry final : public Component {
 public:
  void Initialize(int step, ScrollableArea& list);
  void SetReachedSteps(int steps, bool animate);
  void PlayUnlockAnimation();
  void Destroyed() override { _hit.Kill(); }

  // For RivetPassTutorialController. Null in rows of extra rewards.
  RivetPassRewardDisplay* FreeRewardDisplay() const { return _freeRewardDisplay.Get(); }
  RivetPassRewardDisplay& PremiumRewardDisplay() const { return *_premiumRewardDisplay; }

 private:
  void DriveIn();

  OptionalRef<RivetPassRewardDisplay> _freeRewardDisplay;
  Ref<RivetPassRewardDisplay> _premiumRewardDisplay;
  Ref<SpriteRenderer> _rivet;
  Ref<ActionButton> _rivetButton;
  OptionalRef<TypesetterTemplate> _number;
  std::shared_ptr<Sprite> _open, _driven;

  int _step = 0;
  bool _isReached = false;
  Sequence _hit;
  FIELDS(Component, _freeRewardDisplay, _premiumRewardDisplay, _rivet, _rivetButton, _number, _open, _driven)
};
}  // namespace game
