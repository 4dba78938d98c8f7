#pragma once
#include "engine/scene/Component.h"

namespace engine {
// Turns its object as another one is turned in the world, whatever its parents do: what hangs on a thing that tumbles
// still faces the camera. Several sources share by their weights; without any the object is left alone.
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
