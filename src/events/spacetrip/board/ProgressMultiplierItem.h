#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace game {
class TypesetterTemplate;

// The multiplier of the field into which the ball fell. It jumps out of there, and flies to the points that it
// multiplies.
class ProgressMultiplierItem final : public Component {
 public:
  void Initialize(int multiplier);
  void PlayCollectSequence(Vec3 target, Callback<> onComplete);

 private:
  Ref<TypesetterTemplate> _multiplierText;
  FIELDS(Component, _multiplierText)
};

// Of a number that was multiplied: the middle field has one of its own.
Colour MultipliedTextColour(int multiplier);
}  // namespace game
