/*
 * Pops the targets in through one staggered sequence, and refuses to close while it is active.
 * Initialize must build that sequence before PlayShowAnimation asks whether it still runs. The
 * continue button goes through CloseByBackButton, so that it obeys the same lock as the back key.
 */
#include "ui/tutorials/GenericStepTutorialDialog.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(GenericStepTutorialDialog);

static void PlayStep(int sound) {
  static constexpr AudioTag sounds[] = {AudioTag::Tutorial_Step_1, AudioTag::Tutorial_Step_2,
                                        AudioTag::Tutorial_Step_3};
  // A number outside 1 to 3 falls back to the first sound, so the index stays inside the array.
  AudioService::Instance().Play(sounds[sound >= 1 && sound <= 3 ? sound - 1 : 0]);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
}

void GenericStepTutorialDialog::Initialize(Callback<> onClose) {
  constexpr float audioDelay = 0.05f;
  _onClose = std::move(onClose);
  _continueButton->AssignAction({this, [this] { CloseByBackButton(); }});
  _sequence.Kill();
  _sequence = Sequence::Create(this);
  for (size_t i = 0; i < _targets.size(); ++i) {
    if (!_targets[i]) continue;
    // Starts overlap: with a delay of 0.265 and a duration of 0.525, the third target starts at
    // 0.53 and is full at 1.055. An empty target is skipped but keeps its time slot.
    const float at = float(i) * _delayBetween;
    _targets[i]->SetLocalScale(0);
    _sequence.Insert(at, Tween::ScaleTo(*_targets[i], 1, _scaleDuration).SetEase(Ease::OutBack));
    if (i < _sfxTags.size() && _sfxTags[i] > 0)
      _sequence.CallAt(at + audioDelay, {this, [sound = _sfxTags[i]] { PlayStep(sound); }});
  }
  _sequence.OnComplete({this, [this] { OnShowAnimationCompleted(); }});
}

void GenericStepTutorialDialog::Show(bool animate, bool overlay) {
  DialogBase::Show(animate, overlay, {.Alpha = _backdropAlpha});
}
// Initialize has started the animation already. It may be over when the dialog is shown again after another one.
void GenericStepTutorialDialog::PlayShowAnimation() {
  _sequence.IsActive() ? SetInteractionsActive(false) : OnShowAnimationCompleted();
}
bool GenericStepTutorialDialog::CloseByBackButton() {
  if (_sequence.IsActive()) return false;
  Close(true);
  return true;
}
void GenericStepTutorialDialog::OnCloseAnimationCompleted() {
  DialogBase::OnCloseAnimationCompleted();
  _onClose();
}
void GenericStepTutorialDialog::Destroyed() {
  DialogBase::Destroyed();
  _sequence.Kill();
}
}  // namespace game
