#pragma once
#include "gameplay/dialogs/PauseDialog.h"

namespace game {
// Leaving a rescue level costs nothing but the try, so that nobody is warned.
class RescuePauseDialog final : public PauseDialog {
 protected:
  void Quit() override;
};
}  // namespace game
