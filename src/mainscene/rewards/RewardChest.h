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
  // Calls `onOpened` when things may come out. The chest appears first, unless Appear was called before.
  void Open(Callback<> onOpened);
  Sequence Appear();
  // Makes Appear let the chest jump from `place`, where another dialog has just shown it, instead of popping up.
  void ComeFrom(Vec3 place) { _from = place; }

 private:
  std::optional<Vec3> _from;
  bool _hasAppeared = false;
  Ref<SceneObject> _lid, _openLid, _body;
  Ref<ParticleSystem> _burst;
  FIELDS(Component, _lid, _openLid, _body, _burst)
};
}  // namespace game
