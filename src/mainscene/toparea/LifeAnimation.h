#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/tweens/Tween.h"
#include "player/DelayedRewardService.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class LifePanel;

// A heart on its way to the life panel. It stands for one or more lives, or for a time in which they are free.
class LifeAnimation final : public Component {
 public:
  // Lives that do not fit go to the inbox. The heart destroys itself at the end.
  void StartAnimation(SortingLayer layer, LifePanel& panel, int unlimitedLifeAmount, int lifeAmount);
  void Destroyed() override;

 private:
  void Arrive(LifePanel& panel);
  void ReleaseLives();

  Ref<SpriteRenderer> _heartSpriteRenderer, _infiniteIcon;
  int _lifeAmount = 0;  // still to be counted
  DelayedRewardHold _freeTime;
  Sequence _claimSequence;
  FIELDS(Component, _heartSpriteRenderer, _infiniteIcon)
};
}  // namespace game
