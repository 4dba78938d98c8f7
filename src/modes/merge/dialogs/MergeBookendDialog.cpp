/*
 * Fills the dialog from the event's look and runs onContinue once the closing animation is over.
 * Which ways of closing lead to that call depends on when _onContinue is set: at once in a
 * farewell, otherwise by the action button.
 */
#include "modes/merge/dialogs/MergeBookendDialog.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "modes/merge/MergeEventService.h"
#include "modes/merge/MergeLook.h"
#include "modes/merge/dialogs/MergeTitleView.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(MergeBookendDialog);

void MergeBookendDialog::Initialize(Callback<> onContinue, bool canClose) {
  const MergeLook& look = MergeLookService::Instance().Look();
  _title->Initialize();
  _infoText->SetText(look.Text(_info));
  _artwork->SetSprite(look.Illustration);

  // No timer means a farewell.
  const bool isFarewell = !_timer;
  if (_timer) _timer->Initialize([] { return MergeEventService::Instance().RemainingTime(); }, {});
  if (isFarewell) _onContinue = onContinue;
  _closeButton->Object().SetActive(canClose);
  _closeButton->AssignAction({this, [this] { Close(); }});
  _actionButton->AssignAction({this, [this, onContinue] {
    _onContinue = onContinue;
    Close();
  }});
}
bool MergeBookendDialog::CloseByBackButton() {
  // Goes through the button, so the back key does what a click on it would do.
  return _closeButton->TryClick();
}
void MergeBookendDialog::OnCloseAnimationCompleted() {
  DialogBase::OnCloseAnimationCompleted();
  // Emptied before the call, so the same callback cannot run a second time.
  std::exchange(_onContinue, {})();
}
}  // namespace game
