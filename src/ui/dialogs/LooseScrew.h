#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class ActionButton;

// A screw on a dialog's panel. If the player keeps turning it, the title comes off.
class LooseScrew final : public Component {
 public:
  void Created() override;

 private:
  void Turn();

  Ref<ActionButton> _screwButton;
  Ref<SceneObject> _titlePivot;
  int _turns = 0;
  FIELDS(Component, _screwButton, _titlePivot)
};
}  // namespace game
