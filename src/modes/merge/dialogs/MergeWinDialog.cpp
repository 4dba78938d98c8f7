#include "modes/merge/dialogs/MergeWinDialog.h"

#include <AudioTags.h>

#include "engine/core/Random.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/ScopeManager.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MergeWinDialog);

MergeWinDialog& MergeWinDialog::Open() {
  auto& dialog = DialogService::Instance().CreateDialog<MergeWinDialog>("Dialogs/Merge/MergeWinDialog");
  dialog.Initialize();
  dialog.Show(true, true);
  return dialog;
}
void MergeWinDialog::Initialize() {
  _tapToContinueButton->AssignAction({this, [this] { Close(true); }});
  _tapToContinueButton->SetEnabled(false);
  _tapToContinueText->SetActive(false);
  // A task of the scene, because the dialog's own routines end when another dialog hides it, and only a tap leads on.
  ScopeManager::Instance().CreateTask(ServiceScopeType::MainSceneScope, AskForTap());
  Start(PlayFireworks());
}
Routine MergeWinDialog::AskForTap() {
  co_await Seconds(0.5);
  _tapToContinueText->SetActive(true);
  _tapToContinueText->SetLocalScale(0);
  co_await Tween::ScaleTo(*_tapToContinueText, 1, 0.3f).SetEase(Ease::OutBack);
  _tapToContinueButton->SetEnabled(true);
}
Routine MergeWinDialog::PlayFireworks() {
  constexpr int rockets = 10;
  const auto play = [](AudioTag one, AudioTag other) {
    AudioService::Instance().Play(Random::Instance().Int(0, 2) ? one : other);
  };
  co_await Seconds(0.75);
  for (int i = 0; i < rockets; ++i) {
    co_await Seconds(0.125);
    play(AudioTag::FireWork_Rise_0, AudioTag::FireWork_Rise_1);
    co_await Seconds(0.6);
    play(AudioTag::FireWork_Explode_0, AudioTag::FireWork_Explode_1);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  }
}
}  // namespace game
