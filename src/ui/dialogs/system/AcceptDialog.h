#pragma once
#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/containers/LockCounter.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;

// A legal text that the player accepts before the first scene opens, or a message that must be seen anywhere. The
// dialog is not on the dialog service's stack: it works while input is locked, and while it is there, the back key does
// nothing.
class AcceptDialog final : public Component {
 public:
  // The text may contain links. `onAccept` is called when the dialog is gone.
  void Initialize(const std::string& text, Callback<> onAccept, Callback<std::string> onLinkClicked = {});

 private:
  LockHold _backKey;
  Ref<ActionButton> _acceptButton;
  Ref<engine::TextRenderer> _legalText;
  FIELDS(Component, _acceptButton, _legalText)
};
}  // namespace game
