/*
 * Runs the captive, his wall and the danger through one try at a level, and plays its ending.
 * Initialize spawns the wall first, because the character strategy and the fail effect are built
 * on it, and the danger last, because it follows the character's progress. Physics steps go to the
 * character and late frame updates to the danger, depending on the game's state. The endings are
 * routines in the session's scope that wait out the strategy's times and then report back.
 */
#include "modes/rescue/scenery/RescueGameplayAnimatedObjectsService.h"

#include <AudioTags.h>
#include <RescueLevel/RescueLevelData.pb.h>

#include "engine/animation/Animator.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/scenery/RescueScenery.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(RescueGameplayFailToonEffectController);

engine::Animator& RescueGameplayFailToonEffectController::Animator() const {
  return *_animator;
}
void RescueGameplayFailToonEffectController::Play() {
  // FadeOutIris leaves the iris partly transparent, so a new start has to make it opaque again.
  _irisRenderer->SetAlpha(1);
  Object().SetActive(true);
  _animator->Play("FailToonEffect");
}
void RescueGameplayFailToonEffectController::FadeOutIris() {
  constexpr float alpha = 200 / 255.f, duration = 0.4f;
  // The animator is switched off before the tween starts, so that the two do not drive the iris at
  // once. The fade ends at an alpha of about 0.78.
  _animator->SetEnabled(false);
  Tween::FadeTo(*_irisRenderer, alpha, duration).SetEase(Ease::OutSine);
}

void RescueGameplayAnimatedObjectsService::Initialize(const RescueLevelLayoutData& layout,
                                                      const RescueLevelData& level) {
  const auto type = RescueLevelDataUtils::GetLayoutType(level.layouttype());
  const SceneObject& board = RescueLevelLayoutBuilder::Instance().LayoutRoot();
  auto& holder = ScopeManager::Instance().GetServiceScope(ServiceScopeType::RescueLevelSessionScope)->ScopeObject();
  auto& wall =
      Instantiate<RescueGameplayWallController>("RescueLevel/" + RescueLevelDataUtils::NameOf(type) + "/Wall", &holder);
  // The spawned wall's local position is read as layout units and turned into a world position,
  // because its parent is the session's object and not the layout root.
  wall.Object().SetPosition(board.ToWorld(wall.Object().LocalPosition()));
  // Null for a layout without a captive, which is why later calls check _character.
  _character = RescueCharacterStrategy::Create(type, wall, layout.PushConfig);
  _failToonEffect = &Instantiate<RescueGameplayFailToonEffectController>("RescueLevel/FailToonEffect",
                                                                         &wall.Character().ToonEffectPivot());
  // A chasing danger keeps a reference to this character. _danger is declared after _character, so
  // it is destroyed first.
  _danger = RescueDangerStrategy::Create(type, level.dangertype(), _character.get());
  if (auto* door = RescueScenery::Instance().ExitDoor()) door->Close();
  _pauseStateUpdated = RescueGameManager::Instance().OnPauseStateUpdated.Subscribe(
      {this, [this](bool isPaused) { SetSpeed(isPaused ? 0 : 1); }});
}

void RescueGameplayAnimatedObjectsService::SetSpeed(float speed) {
  if (_character) _character->Character().Animator().SetSpeed(speed);
  if (_danger) _danger->SetAnimationSpeed(speed);
  if (_failToonEffect) _failToonEffect->Animator().SetSpeed(speed);
  if (auto* door = RescueScenery::Instance().ExitDoor()) door->Animator().SetSpeed(speed);
}

// Wall and danger keep moving while a lost level waits for its last animation.
static bool IsPlaying(RescueGameState state) {
  return state == RescueGameState::Playing || state == RescueGameState::Losing;
}
void RescueGameplayAnimatedObjectsService::PhysicsTick() {
  // Winning has its own step, and in states other than these three the wall gets no step at all.
  const auto state = RescueGameManager::Instance().State();
  if (_character && IsPlaying(state)) _character->OnPlayingPhysicsTick();
  if (_character && state == RescueGameState::Winning) _character->OnWinningPhysicsTick();
}
void RescueGameplayAnimatedObjectsService::LateTick() {
  if (_danger && IsPlaying(RescueGameManager::Instance().State())) _danger->LateTick();
}

void RescueGameplayAnimatedObjectsService::PlayWinAnimation(Callback<> onCompleted) {
  if (!_character) return onCompleted();
  ScopeManager::Instance().CreateTask(ServiceScopeType::RescueLevelSessionScope, PlayWin(std::move(onCompleted)));
}
Routine RescueGameplayAnimatedObjectsService::PlayWin(Callback<> onCompleted) {
  const RescueEndingTimes times = _character->Times();
  _character->OnWinStarted();
  _character->Character().Animator().SetTrigger(_character->WinTrigger());
  // The times count from the trigger, so each later wait is a difference. With the door at 73/60
  // and completion at 185/60 seconds, the second wait is 112/60, about 1.87 seconds.
  co_await Seconds(times.DoorOpens);
  if (auto* door = RescueScenery::Instance().ExitDoor()) {
    door->PlayOpenAnimation();
    AudioService::Instance().Play(AudioTag::Rescue_DoorOpen);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  }
  co_await Seconds(times.WinCompletes - times.DoorOpens);
  _character->OnWinCompleted();
  onCompleted();
}

void RescueGameplayAnimatedObjectsService::PlayLoseAnimation(Callback<> onCompleted) {
  if (!_character) return onCompleted();
  ScopeManager::Instance().CreateTask(ServiceScopeType::RescueLevelSessionScope, PlayLose(std::move(onCompleted)));
}
Routine RescueGameplayAnimatedObjectsService::PlayLose(Callback<> onCompleted) {
  while (!_character->CanPlayLoseAnimation()) co_await NextFrame();
  // The clock of the ending starts only after the strategy has allowed it, however many frames
  // that took.
  const RescueEndingTimes times = _character->Times();
  // Sets the flag by which a strategy can hold its wall still, although physics steps still arrive
  // in the Losing state.
  _character->OnLoseStarted();
  _character->Character().Animator().SetTrigger("Fail");
  co_await Seconds(times.FailToonStarts);
  _failToonEffect->Play();
  co_await Seconds(times.IrisStarts - times.FailToonStarts);
  _failToonEffect->FadeOutIris();
  // With IrisStarts at 2.85 and LossCompletes at about 3.117, this wait is about 0.27 seconds. The
  // callback then comes while the 0.4 second fade is still running.
  co_await Seconds(times.LossCompletes - times.IrisStarts);
  onCompleted();
}

void RescueGameplayAnimatedObjectsService::OnLevelLost() {
  if (_danger) _danger->OnLevelLost();
  // Disabling the animator, unlike speed 0, is not undone by SetSpeed when a pause ends.
  if (_character) _character->Character().Animator().SetEnabled(false);
}
}  // namespace game
