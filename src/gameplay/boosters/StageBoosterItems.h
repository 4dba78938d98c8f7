#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class Animator;
}

namespace game {
// The large boosters of the stage. Each bursts before the player's eyes, and its effect comes from the heap behind it.

class MegaLightningBoosterItem : public Component {
 public:
  void PlayBoosterEffect();
};

class MegaClockBoosterItem : public Component {
 public:
  static constexpr int ExtraTime = 30;  // seconds
  void PlayBoosterEffect();
};

// Brings the time that the player has bought.
class EGOClockBoosterItem : public Component {
 public:
  void PlayAnimation(float speedMultiplier);
  void PlayBoosterEffect(int extraTime, float speedMultiplier);

 private:
  Ref<engine::Animator> _animator;
  FIELDS(Component, _animator)
};
}  // namespace game
