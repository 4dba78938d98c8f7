#pragma once
#include "engine/scene/Component.h"

namespace engine {
// Gives its object the rotation that another object has in the world, however its parents turn, so that a sign on a
// tumbling thing can face the camera. With several sources, the weights say how much each of them counts.
class RotationConstraint : public Component {
 public:
  void AddSource(SceneObject& source, float weight = 1);
  void RemoveSource(const SceneObject& source);
  void LateUpdate() override;

 private:
  struct Source {
    Ref<SceneObject> Object;
    float Weight;
  };
  std::vector<Source> _sources;
};
}  // namespace engine
