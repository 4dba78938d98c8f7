#pragma once
#include "gameplay/dialogs/PauseDialog.h"

namespace game {
// Leaving a rescue level costs nothing but the try, so the player is not warned.
class RescuePauseDialog final : public PauseDialog {
 protected:
  void Quit() override;
};
}  // namespace game
