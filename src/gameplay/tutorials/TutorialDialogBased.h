#pragma once
#include "gameplay/tutorials/LevelTutorial.h"
#include "ui/dialogs/DialogService.h"
#include "ui/tutorials/MatchTutorialDialog.h"

namespace game {
// Explains once more, in a dialog, how a match works.
class TutorialDialogBased final : public LevelTutorial {
 public:
  Routine Start() override {
    co_await Seconds(0.5);
    DialogService::Instance().OpenDialog<MatchTutorialDialog>("Dialogs/Tutorial/MatchTutorialDialog");
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
  }
};
}  // namespace game
