#pragma once
#include <memory>

#include "engine/core/Callback.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/pools/PoolableObject.h"
#include "foundation/tasks/Task.h"

namespace engine {
class Animator;
class SpriteRenderer;
}  // namespace engine

namespace game {
class MatchItem;

// A bolt that strikes one thing and takes it away. Its animation says when it hits.
class SuperBallThunder final : public PoolableObject {
 public:
  static constexpr const char* Path = "Items/SuperBall/SuperBallThunder";

  // The bolt holds `lightning` until it has gone.
  void Initialize(MatchItem& target, Callback<> onImpact, std::shared_ptr<LockHold> lightning, bool isHeard);
  void OnRecycle() override;

  // Called by its animation.
  void OnThunderImpact();
  void OnThunderSoundShouldPlay();

 private:
  Ref<Animator> _animator;
  Ref<SpriteRenderer> _thunderSprite;
  Ref<MatchItem> _matchItem;
  Vec3 _itemPosition{0};
  Callback<> _onImpact;
  std::shared_ptr<LockHold> _lightning;
  bool _isHeard = false;
  Task _disappearing;
  FIELDS(PoolableObject, _animator, _thunderSprite)
};
}  // namespace game
