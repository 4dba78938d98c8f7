#pragma once
#include <memory>

#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class WarningFlow;

// Asks whether the player really wants to leave the level, once for each thing that would be lost.
class QuitLevelDialog : public DialogBase {
 public:
  QuitLevelDialog();
  ~QuitLevelDialog() override;
  void Initialize();

 private:
  void QuitLevel();

  Ref<ActionButton> _closeButton, _stayButton, _quitButton;
  Ref<SceneObject> _contentContainer;
  std::unique_ptr<WarningFlow> _quitWarningFlow;
  FIELDS(DialogBase, _closeButton, _stayButton, _quitButton, _contentContainer)
};
}  // namespace game
