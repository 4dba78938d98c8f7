#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;

// Says below the dialog before a level which card pack that level brings.
class CollectionPackTag final : public Component {
 public:
  void Created() override;

 private:
  void ShowTooltip();
  Ref<SpriteRenderer> _pack;
  Ref<ActionButton> _button;
  FIELDS(Component, _pack, _button)
};
}  // namespace game
