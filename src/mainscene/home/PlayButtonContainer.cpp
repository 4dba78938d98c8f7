/*
 * Turns a tap on the play button into the dialog before the level or, while the button is locked,
 * into a faster flow of what has to come first. The base class connects the click, chooses the
 * sound and plays the bounce when something lands on the button; the derived class supplies the
 * dialog and the label. Taps do nothing of this until Initialize has run.
 */
#include "mainscene/home/PlayButtonContainer.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/PassingLight.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/flow/FlowSpeedService.h"
#include "player/InventoryService.h"
#include "superball/home/PlayButtonSuperBallAnimatorController.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(DefaultPlayButtonContainer);

void PlayButtonContainerBase::Destroyed() {
  _playButtonHitSequence.Kill();
  _gleam.Kill();
}
void PlayButtonContainerBase::Initialize() {
  _actionButton->SetSoundEnabled(false);  // OnPlayButtonClicked chooses the sound
  _actionButton->AssignAction({this, [this] { OnPlayButtonClicked(); }});
}

void PlayButtonContainerBase::OnPlayButtonClicked() {
  // The lock is read at each tap and the button itself stays tappable, since a locked tap also has
  // an effect.
  if (MainSceneStateService::Instance().PlayButtonLock.IsLocked()) return Hurry();
  AudioService::Instance().Play(AudioTag::UI_Click);
  ShowPrelevelDialog();
}
// The button is locked because something else must come first. It speeds that up, and shows that it was tapped.
void PlayButtonContainerBase::Hurry() {
  AudioService::Instance().Play(AudioTag::UI_Click_Sweep);
  // Quick taps restart the gleam instead of piling up several.
  _gleam.Kill();
  _gleam = PassLight(*this, {_face});
  FlowSpeedService::Instance().UpdateSpeedMultiplier(FlowSpeedService::FastSpeedMultiplier());
}

void PlayButtonContainerBase::PlayHitAnimation(bool playHitParticle) {
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  if (playHitParticle) _hitParticle->Play();
  _playButtonHitSequence.Kill();
  // A killed sequence leaves the parts at whatever scale they had reached, so each hit starts
  // again from 1.
  for (const auto& part : {_playButtonTransform, _playButtonTextTransform}) part->SetLocalScale(1);
  // Squash, overshoot, small rebound and rest, 0.416 seconds together. The text swings further
  // than the button, to 0.87 against 0.952 in width, and both must end at 1.
  constexpr struct {
    Vec3 Button;
    float Text, Seconds;
  } steps[] = {{{0.952f, 0.864f, 1}, 0.87f, 0.096f},
               {{1.015f, 1.015f, 1}, 1.07f, 0.112f},
               {{0.99f, 0.99f, 1}, 0.975f, 0.112f},
               {{1, 1, 1}, 1, 0.096f}};
  _playButtonHitSequence = Sequence::Create(this);
  // Append puts each step after the previous one, and Join lets the text move along with the
  // button.
  for (const auto& [button, text, seconds] : steps)
    _playButtonHitSequence.Append(Tween::ScaleTo(*_playButtonTransform, button, seconds).SetEase(Ease::InOutSine))
        .Join(Tween::ScaleTo(*_playButtonTextTransform, text, seconds).SetEase(Ease::InOutSine));
}

// This hides the base method, which is not virtual. A call through the base type would set neither
// the difficulty nor the label.
void DefaultPlayButtonContainer::Initialize(int difficulty) {
  PlayButtonContainerBase::Initialize();
  _difficulty = difficulty;
  _levelText->SetText("<size=105%><sprite name=\"play\"></size> " +
                      FastLocalize::Get("level_separated", InventoryService::Instance().CurrentLevel()));
}
PlayButtonSuperBallAnimatorController& DefaultPlayButtonContainer::SuperBall() const {
  return *_superBall;
}
void DefaultPlayButtonContainer::ShowPrelevelDialog() {
  PrelevelDialog::Open(_difficulty);
}
}  // namespace game
