#pragma once
#include "mainscene/home/PlayButtonContainer.h"
#include "modes/rescue/play/RescueRecords.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class RescueRewardTag;

// Offers a rescue level: the player can play it, or go on without the captive.
class RescuePrelevelDialog final : public DialogBase {
 public:
  static void Open();
  void Initialize();
  bool CloseByBackButton() override;

 private:
  void Play();
  void Skip();
  void CloseWithoutAction();

  Ref<ActionButton> _closeButton, _playButton, _skipButton;
  Ref<RescueRewardTag> _rewardTag;
  FIELDS(DialogBase, _closeButton, _playButton, _skipButton, _rewardTag)
};

// The home screen's button while a rescue level waits.
class RescueLevelPlayButtonContainer final : public PlayButtonContainerBase {
 public:
  void ShowPrelevelDialog() override { RescuePrelevelDialog::Open(); }
};
}  // namespace game
