/*
 * Blends the rotations of weighted sources into one at each LateUpdate and gives it to its object.
 */
#include "engine/scene/RotationConstraint.h"

#include "engine/scene/ComponentClass.h"

namespace engine {
COMPONENT(RotationConstraint, 1);  // after the components that turn its sources

void RotationConstraint::AddSource(SceneObject& source, float weight) {
  _sources.push_back({&source, weight});
}
void RotationConstraint::RemoveSource(const SceneObject& source) {
  std::erase_if(_sources, [&](const Source& each) { return each.Object == &source; });
}

void RotationConstraint::LateUpdate() {
  std::erase_if(_sources, [](const Source& source) { return !source.Object; });
  Quat turn(1, 0, 0, 0);
  float sum = 0;
  for (const auto& [object, weight] : _sources) {
    if (weight <= 0) continue;
    sum += weight;
    // A running average: the first source gets the factor 1, which replaces the starting value.
    // With weights 1 and 3, the second turns the result 3/4 of the way to itself.
    turn = glm::slerp(turn, object->Rotation(), weight / sum);
  }
  // Without a source that counts, the object keeps its rotation.
  if (sum > 0) Object().SetRotation(turn);
}
}  // namespace engine
