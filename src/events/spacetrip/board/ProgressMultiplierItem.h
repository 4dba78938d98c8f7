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

// The colour of multiplied points. The multiplier of the middle field has a colour of its own.
Colour MultipliedTextColour(int multiplier);
}  // namespace game
