#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class PoolingManager;
struct ProfileViewModel;

// A player in the treasure cave: a little tile with his picture, which hops from step to step, or into the water.
class TreasureCaveTokenView final : public Component {
 public:
  // Fills the pools of its effects, for the scene in which tokens may fall.
  static void FillPools(PoolingManager& pools);

  // Of two tokens the one with the higher order stands in front.
  void Initialize(const ProfileViewModel& look, int order);
  void SetOrder(int order);
  int Order() const { return _order; }

  void PutOn(SceneObject& place);
  // Hops to `place`, and stays there.
  void PlayPassJump(SceneObject& place, float seconds, Callback<> onLanded);
  // Falls into the water at `place`, and floats away.
  void PlayJumpFall(SceneObject& place, bool hasSound, bool hasHaptic);
  void Destroyed() override { _motion.Kill(); }

 private:
  Tween FlyTo(SceneObject& place, float height, float seconds);
  void OnImpact(bool hasSound, bool hasHaptic);

  int _order = 0;
  Sequence _motion;
  Ref<SpriteRenderer> _avatar, _frame;
  Ref<SceneObject> _body;  // what sinks
  Colour _floatColour;     // of a token in the water
  Curve _fallEase;
  FIELDS(Component, _avatar, _frame, _body, _floatColour, _fallEase)
};
}  // namespace game
