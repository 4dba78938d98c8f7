#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
class ActionButton;
class CrownRushViewContainer;
class SlicedProgressBar;
class TypesetterTemplate;

// The crown rush in the dialog before a level: how many levels were won in a row, and a button that explains what that
// brings.
class CrownRushContainer final : public Component {
 public:
  // The info dialog can start the level, too. It then calls `setBoosters`, so that the boosters chosen here are taken
  // along.
  void Initialize(Callback<> setBoosters);
  SceneObject& InfoButton() const;

 private:
  void ShowCrownRushInfoDialog();

  Ref<ActionButton> _infoButton, _chiefsToolButton;
  Ref<SlicedProgressBar> _crownRushProgressBar, _lockedCrownRushProgressBar;
  Ref<SceneObject> _unlockedVersion, _lockedVersion;
  Ref<CrownRushViewContainer> _crown;
  Ref<TypesetterTemplate> _lockedText;
  Callback<> _setBoosters;
  FIELDS(Component, _infoButton, _chiefsToolButton, _crownRushProgressBar, _lockedCrownRushProgressBar,
         _unlockedVersion, _lockedVersion, _crown, _lockedText)
};
}  // namespace game
