#pragma once
#include <optional>

#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
}

namespace game {
// A chest that shakes, and opens.
class RewardChest final : public Component {
 public:
  // `onOpened` is called when things may come out. It appears first, if it has not been asked to before.
  void Open(Callback<> onOpened);
  Sequence Appear();
  // It will jump to its place from there, where another dialog has just shown it, and not pop up.
  void ComeFrom(Vec3 place) { _from = place; }

 private:
  std::optional<Vec3> _from;
  bool _hasAppeared = false;
  Ref<SceneObject> _lid, _openLid, _body;
  Ref<ParticleSystem> _burst;
  FIELDS(Component, _lid, _openLid, _body, _burst)
};
}  // namespace game
