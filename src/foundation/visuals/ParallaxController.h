#pragma once
#include <cmath>
#include <limits>
#include <vector>

#include "engine/scene/Component.h"
#include "foundation/helpers/Direction.h"

namespace game {
class ParallaxLayer : public Component {
 public:
  float Multiplier() const { return _parallaxMultiplier; }

 private:
  float _parallaxMultiplier = 0;
  FIELDS(Component, _parallaxMultiplier)
};

// Moves the layers of a background by a share of another object's movement, so that some seem farther away.
class ParallaxController : public Component {
 public:
  // Tells the new position of the object that the layers follow. The first call only stores the position and moves
  // nothing.
  void OnTargetReposition(float position);
  void ApplyParallax(float delta);

 private:
  std::vector<Ref<ParallaxLayer>> _layers;
  Direction _parallaxDirection = Direction::Up;
  float _parallaxEffectMultiplier = 1;
  float _lastTargetPosition = std::numeric_limits<float>::quiet_NaN();
  FIELDS(Component, _layers, _parallaxDirection, _parallaxEffectMultiplier)
};
}  // namespace game
