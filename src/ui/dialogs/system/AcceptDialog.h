#pragma once
#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;

// A legal text that the player accepts before the first scene opens. The dialog is not on the dialog service's stack,
// so the back key does not reach it, and it works while input is locked.
class AcceptDialog final : public Component {
 public:
  // The text may contain links. `onAccept` is called when the dialog is gone.
  void Initialize(const std::string& text, Callback<> onAccept, Callback<std::string> onLinkClicked = {});

 private:
  Ref<ActionButton> _acceptButton;
  Ref<engine::TextRenderer> _legalText;
  FIELDS(Component, _acceptButton, _legalText)
};
}  // namespace game
