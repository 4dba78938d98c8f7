#include "modes/merge/dialogs/MergeDialogs.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "modes/merge/MergeEventService.h"
#include "modes/merge/dialogs/MergeTitleView.h"
#include "ui/dialogs/DialogService.h"

namespace game {
COMPONENT(MergeQuitWarningDialog);
COMPONENT(MergeNoEnergyDialog);
COMPONENT(MergeConversionDialog);

void MergeQuitWarningDialog::Open(int energy, Callback<> onQuit) {
  auto& dialog = DialogService::Instance().CreateDialog<MergeQuitWarningDialog>(
      energy > 0 ? "Dialogs/Merge/MergeQuitWarningDialog_Energy" : "Dialogs/Merge/MergeQuitWarningDialog");
  dialog.Initialize(energy, std::move(onQuit));
  dialog.Show(true, true);
}
void MergeQuitWarningDialog::Initialize(int energy, Callback<> onQuit) {
  if (_energyAmountText) _energyAmountText->SetText(LocalizationUtils::GetLocalizedAmountText(energy));
  for (const auto& button : {_closeButton, _stayButton}) button->AssignAction({this, [this] { Close(); }});
  _quitButton->AssignAction({this, [this, onQuit = std::move(onQuit)] {
    MergeEventService::Instance().FinishEvent();
    Close();
    onQuit();
  }});
}

void MergeNoEnergyDialog::Initialize() {
  _closeButton->AssignAction({this, [this] { Close(); }});
  _playButton->AssignAction({this, [this] {
    if (!MergeEventService::Instance().IsPlaying()) return Close();
    DialogService::Instance().CloseAllDialogs();
    MainSceneUI::Instance().HomePage().PlayButton().ShowPrelevelDialog();
  }});
}

void MergeConversionDialog::InitializeTexts() {
  _title->Initialize();
  _synced = MergeEventService::Instance().OnEventSyncNeeded.Subscribe({this, [this] { Close(); }});
  const bool isWon = MergeEventService::Instance().IsAllStepsCompleted();
  const bool isFreeze = ConvertedReward().RewardType == InventoryType::FreezeBooster;
  _finishedText->SetText(FastLocalize::Get(isWon ? "completed_all_stages" : "merge_try_next_time"));
  _infoText->SetText(FastLocalize::Get(isFreeze ? "merge_convert_icegun" : "merge_convert_spring"));
}
}  // namespace game
