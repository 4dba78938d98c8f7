#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class Animator;
class Collider2D;
}  // namespace engine

namespace game {
// Closes the way down to the slingshot behind a ball. When closed, it is the floor of the middle field, which counts
// only then.
class SlingshotLock final : public Component {
 public:
  void SetEnabled(bool enable, bool animated);

 private:
  Ref<Collider2D> _floor, _field;
  Ref<Animator> _animator;
  FIELDS(Component, _floor, _field, _animator)
};
}  // namespace game
