/*
 * Shows the newly won ball and sends it into the play button. Open places the ball at the tile and
 * starts the first sequence, which flies it to the middle, brings in the texts and at last turns
 * on the claim button. A tap or the back button then leads to Claim, which stops that sequence and
 * starts a second one towards the play button. Its end calls OnClaimed, which closes the dialog.
 * Between Claim and OnClaimed the service is told that the ball is flying, and others wait for
 * that.
 */
#include "superball/home/SuperBallClaimDialog.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/helpers/BezierUtils.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "superball/SuperBallService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(SuperBallClaimDialog);

// Grows beyond its size, and comes back to it.
static Sequence Pop(SceneObject& object, float over, float rest, float there, float back) {
  // A `rest` of 0 makes the object swell and vanish, which Claim uses for the texts.
  return Sequence::Create(&object)
      .Append(Tween::ScaleTo(object, over, there))
      .Append(Tween::ScaleTo(object, rest, back));
}

void SuperBallClaimDialog::Open(Vec3 startPosition) {
  auto& dialog = DialogService::Instance().CreateDialog<SuperBallClaimDialog>("Dialogs/SuperBall/SuperBallClaimDialog");
  dialog.Initialize(startPosition);
  dialog.DialogBase::Show(false, false, {.Duration = 0.5f, .Delay = 0.2f});
}

void SuperBallClaimDialog::Initialize(Vec3 startPosition) {
  // While the button is hidden the back button does nothing either, so the ball cannot be claimed
  // before the texts are in.
  _claimButton->Object().SetActive(false);
  _claimButton->AssignAction({this, [this] { Claim(); }});
  PlaySuperBallAnimation(startPosition);
}

void SuperBallClaimDialog::PlaySuperBallAnimation(Vec3 startPosition) {
  constexpr float flight = 0.75f, drift = 2, textsThere = 1.45f;
  AudioService::Instance().Play(AudioTag::Super_Ball_Activation);
  // Only x and y come from the tile; the ball keeps its own depth.
  const Vec3 end = _superBallPlace->Position(), start{startPosition.x, startPosition.y, _superBall->Position().z};
  _superBall->SetPosition(start);
  // Out of the tile in a wide arc.
  const Vec3 first{start.x - (start.x + end.x) / 40, start.y + (start.y + end.y) / 2, start.z};
  const auto path = BezierUtils::CalculateCubicBezierPath(start, first, {first.x - 3, start.y, start.z}, end, 50);
  // One unit past the end, in the direction of the last piece of the path, so that the drift
  // carries on the flight without a bend.
  const Vec3 onwards = end + Normalized(end - path[path.size() - 2]);

  // The texts start at nothing, since each Pop only scales from the present size.
  for (SceneObject* part : {_title.Get(), &_infoText->Object(), &_continueText->Object()}) part->SetLocalScale(0);
  // Appended steps follow each other, the flight from 0 to 0.75 s and the drift until 2.75 s,
  // while inserted ones have fixed times. The title begins at 0.65 s, just before the ball
  // arrives. The button comes on at 1.45 s, so the player can tap while the ball still drifts.
  _appearSequence =
      Sequence::Create(this)
          .Call({this, [this] { _animator->Play("Activate"); }})
          .Append(Tween::Follow(*_superBall, path, flight).SetEase(_superBallAnimationCurve))
          .Append(Tween::MoveTo(*_superBall, onwards, drift).SetEase(Ease::OutCubic))
          .Insert(0.65f, Pop(*_title, 1.3f, 1.1f, 0.3f, 0.25f))
          .Insert(0.75f, Pop(_infoText->Object(), 1.4f, 1, 0.3f, 0.25f))
          .CallAt(1.15f,
                  {this, [] { HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium); }})
          .Insert(textsThere, Pop(_continueText->Object(), 1.2f, 1, 0.3f, 0.25f))
          .CallAt(textsThere, {this, [this] { _claimButton->Object().SetActive(true); }});
}

// Claim hides the button again, so pressing back a second time during the flight does nothing.
bool SuperBallClaimDialog::CloseByBackButton() {
  if (!_claimButton->Object().IsActive()) return false;
  Claim();
  return true;
}

void SuperBallClaimDialog::Claim() {
  constexpr float leave = 0.2f;
  _claimButton->Object().SetActive(false);
  SuperBallService::Instance().SetClaimAnimationPlaying(true);
  // The drift may still be moving the ball and would pull against the new flight.
  _appearSequence.Kill();
  _superBallTrail->Play();
  ModalBackdropService::Instance().FadeOut(0.4f);

  Vec3 target = MainSceneUI::Instance().HomePage().GetPlayButtonPosition();
  target.z = _superBall->Position().z;  // in front of everything else
  _claimSequence = Sequence::Create(this);
  for (SceneObject* part : {_title.Get(), &_infoText->Object(), &_continueText->Object()})
    _claimSequence.Insert(0, Pop(*part, 1.3f, 0, 0.1f, 0.1f));
  // Growing takes until 0.2 + 0.236 = 0.436 s and shrinking another 0.314 s, so it ends at 0.75 s,
  // together with the move of 0.2 + 0.55 s.
  _claimSequence.Insert(leave, Tween::ScaleTo(*_superBall, 1.05f, 0.2357143f).SetEase(Ease::OutCubic))
      .Insert(leave + 0.2357143f, Tween::ScaleTo(*_superBall, 0.2f, 0.3142857f).SetEase(Ease::InSine))
      .Insert(leave, Tween::MoveTo(*_superBall, target, 0.55f).SetEase(Ease::InBack))
      .OnComplete({this, [this] { OnClaimed(); }});
}
void SuperBallClaimDialog::OnClaimed() {
  // Cleared before the dialog closes; the claim task waits for both.
  SuperBallService::Instance().SetClaimAnimationPlaying(false);
  AudioService::Instance().Play(AudioTag::Play_Button_Reward_Hit);
  MainSceneUI::Instance().HomePage().PlayButton().PlayHitAnimation(true);
  Close(false);
}

void SuperBallClaimDialog::Destroyed() {
  DialogBase::Destroyed();
  _appearSequence.Kill();
  _claimSequence.Kill();
  // If the dialog goes away in mid-flight, OnClaimed does not run, and a flag left on would hold
  // up the claim task and hide the sparks. Find is used because the service may be gone already.
  if (auto* superBall = SuperBallService::Find()) superBall->SetClaimAnimationPlaying(false);
}
}  // namespace game
