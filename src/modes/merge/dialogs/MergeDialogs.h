#pragma once
#include "mainscene/rewards/ConversionDialogBase.h"

namespace game {
class MergeTitleView;

// Asks a player who leaves the board whether he is sure: the time is up, so he cannot come back.
class MergeQuitWarningDialog final : public DialogBase {
 public:
  static void Open(int energy, Callback<> onQuit);
  void Initialize(int energy, Callback<> onQuit);

 private:
  Ref<ActionButton> _closeButton, _stayButton, _quitButton;
  OptionalRef<TypesetterTemplate> _energyAmountText;  // missing if no energy is left
  FIELDS(DialogBase, _closeButton, _stayButton, _quitButton, _energyAmountText)
};

// Sends a player without energy to the next level, which brings some.
class MergeNoEnergyDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _closeButton, _playButton;
  FIELDS(DialogBase, _closeButton, _playButton)
};

// Shows what the energy that was left has turned into. Closes if the server has a newer record of the event.
class MergeConversionDialog final : public ConversionDialogBase {
  void InitializeTexts() override;

  Ref<MergeTitleView> _title;
  Subscription _synced;
  FIELDS(ConversionDialogBase, _title)
};
}  // namespace game
