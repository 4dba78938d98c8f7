#pragma once
#include "modes/rescue/play/RescueRecords.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class RescueRewardTag;
class TypesetterTemplate;

// The captive is still there: the player can try again for free, or go on without him.
class RescueLevelLostDialog final : public DialogBase {
 public:
  // `isTimeUp` is false if the player has given up.
  static void Open(bool isTimeUp);
  void Initialize();
  bool CloseByBackButton() override;

 private:
  void TryAgain();
  void Quit(RescueLevelDialogActionType reason);

  Ref<ActionButton> _closeButton, _tryAgainButton, _skipButton;
  Ref<RescueRewardTag> _rewardTag;
  Ref<TypesetterTemplate> _title;
  FIELDS(DialogBase, _closeButton, _tryAgainButton, _skipButton, _rewardTag, _title)
};
}  // namespace game
