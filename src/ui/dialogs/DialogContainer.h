#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class DialogCoinPanel;

// The parent object of all dialogs, and of the coin counter that is shown above them.
class DialogContainer final : public Component {
 public:
  // Moves the counter to the upper edge of the screen, after the size of the screen has changed.
  void Resize();
  DialogCoinPanel& CoinPanel() const { return *_coinPanel; }

 private:
  Ref<SceneObject> _topPositionFixer;
  Ref<DialogCoinPanel> _coinPanel;
  FIELDS(Component, _topPositionFixer, _coinPanel)
};
}  // namespace game
