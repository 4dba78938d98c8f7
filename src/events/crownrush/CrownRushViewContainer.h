#pragma once
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
}

namespace game {
// The crown with its jewels, one for each win in a row.
class CrownRushViewContainer final : public Component {
 public:
  void ShowStage(int stage);
  void PlayAppear(float delay, bool glitters);
  void Destroyed() override { _appear.Kill(); }

 private:
  Ref<SceneObject> _crown;
  std::vector<Ref<SceneObject>> _jewels;
  Ref<ParticleSystem> _highlightParticle;
  Sequence _appear;
  FIELDS(Component, _crown, _jewels, _highlightParticle)
};
}  // namespace game
