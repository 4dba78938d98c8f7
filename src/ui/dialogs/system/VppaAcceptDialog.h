#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;

// Asks whether partners may know which videos the player sees. It comes before the first scene, so it is on no stack,
// and works while input is locked.
class VppaAcceptDialog final : public Component {
 public:
  // `onAccept` is told when the dialog is gone.
  void Initialize(Callback<> onAccept);

 private:
  Ref<ActionButton> _acceptButton;
  Ref<engine::TextRenderer> _legalText;
  FIELDS(Component, _acceptButton, _legalText)
};
}  // namespace game
