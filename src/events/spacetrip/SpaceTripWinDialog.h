#pragma once
#include "engine/core/Routines.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
// The end of the trip: fireworks. A tap leads home, where the rewards are.
class SpaceTripWinDialog final : public DialogBase {
 public:
  // Opens the dialog once the player has seen the bar fill. Until then nothing can be touched.
  static void OpenSoon();
  void Close(bool animate = true) override;
  bool CloseByBackButton() override { return false; }

 private:
  static Routine WaitAndOpen();
  void Initialize();
  Routine PlayFireworks();

  Ref<SceneObject> _tapToClaim;
  FIELDS(DialogBase, _tapToClaim)
};
}  // namespace game
