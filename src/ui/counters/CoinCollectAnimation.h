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
  // Gives this coin a share of the won coins. The counters include that share when the coin arrives or is destroyed.
  void Carry(DelayedRewardHold coins) { _coins = std::move(coins); }
  void Arrive() { _coins.Release(); }
  void Destroyed() override { _coins.Release(); }

  void SetSortingLayer(SortingLayer layer);
  // Flies in a straight line to the target, also while the target moves.
  Tween FlyTo(SceneObject& target, float seconds);
  // Destroys the coin at once. Its trail stays until it has faded.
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
