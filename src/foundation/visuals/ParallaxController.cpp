/*
 * Shifts each layer by the movement of a target times the layer's own factor and the common one.
 */
#include "foundation/visuals/ParallaxController.h"

#include "engine/scene/ComponentClass.h"

namespace game {
COMPONENT(ParallaxLayer);
COMPONENT(ParallaxController);

void ParallaxController::OnTargetReposition(float position) {
  // NaN marks that no position has come yet, so there is no movement to compute.
  if (!std::isnan(_lastTargetPosition)) ApplyParallax(position - _lastTargetPosition);
  _lastTargetPosition = position;
}
void ParallaxController::ApplyParallax(float delta) {
  const Vec3 way = DirectionExtensions::Vector3(_parallaxDirection) * delta * _parallaxEffectMultiplier;
  for (const auto& layer : _layers)
    layer->Object().SetLocalPosition(layer->Object().LocalPosition() + way * layer->Multiplier());
}
}  // namespace game
