#pragma once
#include "ui/tutorials/ExplanationTutorial.h"

namespace game {
class MissionCenterInfoDialog;

// Explains the missions, and then the chests, when the player opens the dialog for the first time.
class MissionCenterTutorial final : public ExplanationTutorial {
 public:
  explicit MissionCenterTutorial(MissionCenterInfoDialog& dialog) : _dialog(&dialog) {}
  Routine Start() override;

 private:
  const Ref<MissionCenterInfoDialog> _dialog;
};
}  // namespace game
