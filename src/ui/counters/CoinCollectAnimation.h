#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/tweens/Tween.h"
#include "player/DelayedRewardService.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}  // namespace engine

namespace game {
// A coin on its way to a counter, with a trail.
class CoinCollectAnimation final : public Component {
 public:
  // Won coins that it stands for. They count when it arrives, and also when it is destroyed on its way.
  void Carry(DelayedRewardHold coins) { _coins = std::move(coins); }
  void Arrive() { _coins.Release(); }
  void Destroyed() override { _coins.Release(); }

  void SetSortingLayer(SortingLayer layer);
  // In a straight line to wherever the target is by then.
  Tween FlyTo(SceneObject& target, float seconds);
  // The trail fades after the coin has gone.
  void DestroyAnimation();

 private:
  Ref<SpriteRenderer> _coinSprite;
  Ref<ParticleSystem> _trailParticle;
  DelayedRewardHold _coins;
  Vec3 _start{0};
  float _flown = 0;  // the share of the way
  FIELDS(Component, _coinSprite, _trailParticle)
};
}  // namespace game
