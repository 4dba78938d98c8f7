#pragma once
#include "gameplay/tutorials/LevelTutorial.h"
#include "ui/dialogs/DialogService.h"
#include "ui/tutorials/MatchTutorialDialog.h"

namespace game {
// Who has come this far and still wonders sees once more how a match goes.
class TutorialDialogBased final : public LevelTutorial {
 public:
  Routine Start() override {
    co_await Seconds(0.5);
    DialogService::Instance().OpenDialog<MatchTutorialDialog>("Dialogs/Tutorial/MatchTutorialDialog");
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
  }
};
}  // namespace game
