#pragma once
#include "mainscene/rewards/ConversionDialogBase.h"

namespace game {
class MergeTitleView;

// The time is up, and all this can be done only now.
class MergeQuitWarningDialog final : public DialogBase {
 public:
  static void Open(int energy, Callback<> onQuit);
  void Initialize(int energy, Callback<> onQuit);

 private:
  Ref<ActionButton> _closeButton, _stayButton, _quitButton;
  OptionalRef<TypesetterTemplate> _energyAmountText;  // where there is some
  FIELDS(DialogBase, _closeButton, _stayButton, _quitButton, _energyAmountText)
};

// Levels bring energy.
class MergeNoEnergyDialog final : public DialogBase {
 public:
  void Initialize();

 private:
  Ref<ActionButton> _closeButton, _playButton;
  FIELDS(DialogBase, _closeButton, _playButton)
};

// The energy that was left turns into something that is of use. It goes when the server knows of another end.
class MergeConversionDialog final : public ConversionDialogBase {
  void InitializeTexts() override;

  Ref<MergeTitleView> _title;
  Subscription _synced;
  FIELDS(ConversionDialogBase, _title)
};
}  // namespace game
