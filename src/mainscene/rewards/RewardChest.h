#pragma once
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
}

namespace game {
// A chest that shakes, and opens.
class RewardChest final : public Component {
 public:
  // `onOpened` is called when things may come out.
  void Open(Callback<> onOpened);

 private:
  Ref<SceneObject> _lid, _openLid, _body;
  Ref<ParticleSystem> _burst;
  FIELDS(Component, _lid, _openLid, _body, _burst)
};
}  // namespace game
