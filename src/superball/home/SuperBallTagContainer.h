#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class ActionButton;

// The tag in the dialog before a level that shows that the super ball comes along.
class SuperBallTagContainer final : public Component {
 public:
  // `play` begins the level.
  void Initialize(Callback<> play);

 private:
  Ref<ActionButton> _superBallButton;
  FIELDS(Component, _superBallButton)
};
}  // namespace game
