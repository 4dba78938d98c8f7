#pragma once
#include "modes/rescue/play/RescueRecords.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class RescueRewardTag;

// The captive is still there: try again, for nothing, or go on without him.
class RescueLevelLostDialog final : public DialogBase {
 public:
  // `backdropAlpha` is how dark the level behind it becomes.
  static void Open(float backdropAlpha);
  void Initialize();
  bool CloseByBackButton() override;

 private:
  void TryAgain();
  void Quit(RescueLevelDialogActionType reason);

  Ref<ActionButton> _closeButton, _tryAgainButton, _skipButton;
  Ref<RescueRewardTag> _rewardTag;
  FIELDS(DialogBase, _closeButton, _tryAgainButton, _skipButton, _rewardTag)
};
}  // namespace game
