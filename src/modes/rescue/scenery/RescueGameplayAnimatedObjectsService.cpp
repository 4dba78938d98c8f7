#include "modes/rescue/scenery/RescueGameplayAnimatedObjectsService.h"

#include <AudioTags.h>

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
  _irisRenderer->SetAlpha(1);
  Object().SetActive(true);
  _animator->Play("FailToonEffect");
}
void RescueGameplayFailToonEffectController::FadeOutIris() {
  constexpr float alpha = 200 / 255.f, duration = 0.4f;
  _animator->SetEnabled(false);
  Tween::FadeTo(*_irisRenderer, alpha, duration).SetEase(Ease::OutSine);
}

void RescueGameplayAnimatedObjectsService::Initialize(const RescueLevelLayoutData&, RescueLevelLayoutType type) {
  const SceneObject& board = RescueLevelLayoutBuilder::Instance().LayoutRoot();
  auto& holder = ScopeManager::Instance().GetServiceScope(ServiceScopeType::RescueLevelSessionScope)->ScopeObject();
  SceneObject& wall = Instantiate("RescueLevel/" + RescueLevelDataUtils::NameOf(type) + "/Wall", &holder);
  wall.SetPosition(board.ToWorld(wall.LocalPosition()));
  auto* character = wall.GetInTree<RescueGameplayCharacterController>();
  if (character) {
    _character = RescueCharacterStrategy::Create(type, *character);
    _failToonEffect = &Instantiate<RescueGameplayFailToonEffectController>("RescueLevel/FailToonEffect",
                                                                           &character->ToonEffectPivot());
  }
  if (auto* door = RescueScenery::Instance().ExitDoor()) door->Close();
  _pauseStateUpdated = RescueGameManager::Instance().OnPauseStateUpdated.Subscribe(
      {this, [this](bool isPaused) { SetSpeed(isPaused ? 0 : 1); }});
}

void RescueGameplayAnimatedObjectsService::SetSpeed(float speed) {
  if (_character) _character->Character().Animator().SetSpeed(speed);
  if (_failToonEffect) _failToonEffect->Animator().SetSpeed(speed);
  if (auto* door = RescueScenery::Instance().ExitDoor()) door->Animator().SetSpeed(speed);
}

// The wall goes on while the lost level waits for its last scene.
static bool ShouldTick(RescueGameState state) {
  return state == RescueGameState::Playing || state == RescueGameState::Winning || state == RescueGameState::Losing;
}
void RescueGameplayAnimatedObjectsService::PhysicsTick() {
  const auto state = RescueGameManager::Instance().State();
  if (_character && ShouldTick(state)) _character->PhysicsTick(state == RescueGameState::Winning);
}
void RescueGameplayAnimatedObjectsService::LateTick() {
  const auto state = RescueGameManager::Instance().State();
  if (_character && ShouldTick(state)) _character->LateTick(state == RescueGameState::Winning);
}

void RescueGameplayAnimatedObjectsService::PlayWinAnimation(Callback<> onCompleted) {
  if (!_character) return onCompleted();
  ScopeManager::Instance().CreateTask(ServiceScopeType::RescueLevelSessionScope, PlayWin(std::move(onCompleted)));
}
Routine RescueGameplayAnimatedObjectsService::PlayWin(Callback<> onCompleted) {
  const RescueEndingTimes times = _character->Times();
  _character->Character().Animator().SetTrigger(_character->WinTrigger());
  co_await Seconds(times.DoorOpens);
  if (auto* door = RescueScenery::Instance().ExitDoor()) {
    door->PlayOpenAnimation();
    AudioService::Instance().Play(AudioTag::Rescue_DoorOpen);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
  }
  co_await Seconds(times.WinCompletes - times.DoorOpens);
  onCompleted();
}

void RescueGameplayAnimatedObjectsService::PlayLoseAnimation(Callback<> onCompleted) {
  if (!_character) return onCompleted();
  ScopeManager::Instance().CreateTask(ServiceScopeType::RescueLevelSessionScope, PlayLose(std::move(onCompleted)));
}
Routine RescueGameplayAnimatedObjectsService::PlayLose(Callback<> onCompleted) {
  while (!_character->CanPlayLoseAnimation()) co_await NextFrame();
  const RescueEndingTimes times = _character->Times();
  _character->Character().Animator().SetTrigger("Fail");
  co_await Seconds(times.FailToonStarts);
  _failToonEffect->Play();
  co_await Seconds(times.IrisStarts - times.FailToonStarts);
  _failToonEffect->FadeOutIris();
  co_await Seconds(times.LossCompletes - times.IrisStarts);
  onCompleted();
}

void RescueGameplayAnimatedObjectsService::OnLevelLost() {
  if (_character) _character->Character().Animator().SetEnabled(false);
}
}  // namespace game
