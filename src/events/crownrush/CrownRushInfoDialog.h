#pragma once
#include <vector>

#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class CrownRushViewContainer;
class TypesetterTemplate;

// A column of the dialog, which shows what a number of wins in a row brings.
class CrownRushInfoStep final : public Component {
 public:
  void Initialize(int stage, bool isPlayerOnThisStage);

 private:
  Ref<CrownRushViewContainer> _crown;
  Ref<TypesetterTemplate> _lightningText, _clockText;
  Ref<SceneObject> _chosen;  // the frame of the player's own stage
  FIELDS(Component, _crown, _lightningText, _clockText, _chosen)
};

// Explains the crown rush, and leads into the level.
class CrownRushInfoDialog final : public DialogBase {
 public:
  // `setBoosters` runs before the level begins.
  static void Open(const Callback<>& setBoosters);
  void Initialize(Callback<> setBoosters);

 private:
  void Play();

  Ref<ActionButton> _closeButton, _playButton;
  std::vector<Ref<CrownRushInfoStep>> _steps;
  Callback<> _setBoosters;
  FIELDS(DialogBase, _closeButton, _playButton, _steps)
};
}  // namespace game
