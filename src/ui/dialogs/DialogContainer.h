#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class DialogCoinPanel;

// Below it hang all dialogs, and the counters that come in over them.
class DialogContainer final : public Component {
 public:
  // At the upper edge of the screen as it is now.
  void Resize();
  DialogCoinPanel& CoinPanel() const { return *_coinPanel; }

 private:
  Ref<SceneObject> _topPositionFixer;
  Ref<DialogCoinPanel> _coinPanel;
  FIELDS(Component, _topPositionFixer, _coinPanel)
};
}  // namespace game
