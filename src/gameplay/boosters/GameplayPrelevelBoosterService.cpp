/*
 * Dims the screen, shows booster items above the board and lets them act while the timer and the
 * game are paused. PlayPrelevelBoosters and PlayEGOClockBooster each place the container and start
 * a coroutine as a task. The first task belongs to the level session and ends with it; the second
 * belongs to the gameplay scope, so ResetService has to end it. Both use the same fade sprite and
 * the same sequence, which PlayFadeSequence kills before it starts a new fade.
 */
#include "gameplay/boosters/GameplayPrelevelBoosterService.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/boosters/StageBoosterItems.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/timer/GameTimerService.h"
#include "system/AudioService.h"
#include "ui/dialogs/ModalBackdropService.h"
#include "ui/input/InputListener.h"

namespace game {
COMPONENT(GameplayPrelevelBoosterService);

namespace {
constexpr float BoosterOffsetY = 2.75f, SingleBoosterUseOffset = 1.3435f;
constexpr float Dark = 0.785f, FadeTime = 1 / 3.f;
}  // namespace

void GameplayPrelevelBoosterService::PlayPrelevelBoosters(bool useLightningBooster, bool useTimeBooster) {
  if (!useLightningBooster && !useTimeBooster) return;
  if (useTimeBooster) GameTimerService::Instance().ExpectTime(MegaClockBoosterItem::ExtraTime);
  // The lightning has its place on the left and the clock on the right; one alone comes to the middle.
  const float x = useLightningBooster == useTimeBooster ? 0
                  : useLightningBooster                 ? SingleBoosterUseOffset
                                                        : -SingleBoosterUseOffset;
  // The container moves against the side of the item it shows: a clock alone gives x = -1.3435, a
  // lightning alone 1.3435, and both together 0.
  _boosterContainer->SetLocalPosition({x, BoosterOffsetY, 0});
  // Set before the task starts. It counts for IsLightningComing just as long as the task runs, so
  // a task that is cut short needs no clean-up here.
  _isLightningComing = useLightningBooster;
  _prelevelBoosterTask = ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope,
                                                             PlayBoosters(useLightningBooster, useTimeBooster));
}

Routine GameplayPrelevelBoosterService::PlayBoosters(bool lightning, bool time) {
  // The timer is released by hand before the game goes on; the two input holds are locals and last
  // until the coroutine ends.
  LockHold timer = GameTimerService::Instance().Pause();
  GameManager::Instance().Pause(true);
  LockHold buttons = GameplayInputService::Instance().HoldInput();
  LockHold board = GameplayInputService::Instance().HoldGameplayInput();
  co_await Seconds(0.25);
  _megaLightningBoosterItem->Object().SetActive(lightning);
  _megaClockBoosterItem->Object().SetActive(time);
  _animator->Play("Play");
  // Applies the first frame of the animation at once, so the items that were just activated don't
  // show an old pose.
  _animator->Advance(0);
  PlayFadeSequence(Dark);
  co_await Seconds(0.16666667);
  if (lightning) AudioService::Instance().Play(AudioTag::Prelevel_Item_Rocket_Trigger);
  if (time) AudioService::Instance().Play(AudioTag::Prelevel_Item_Clock_Trigger);
  co_await Seconds(0.8333333);
  // The light returns from 1.25 seconds on and takes a third of a second, so the boosters strike
  // at about 1.38 seconds, when 0.2 seconds of the fade are left.
  PlayFadeSequence(0);
  co_await Seconds(0.13333334);
  if (lightning) _megaLightningBoosterItem->PlayBoosterEffect();
  // From here the rockets' own lock reports that the lightning is still at work.
  _isLightningComing = false;
  if (time) _megaClockBoosterItem->PlayBoosterEffect();
  _megaLightningBoosterItem->Object().SetActive(false);
  _megaClockBoosterItem->Object().SetActive(false);
  timer.Release();
  GameManager::Instance().Pause(false);
}

bool GameplayPrelevelBoosterService::IsPreLevelBoosterAnimationPlaying() const {
  // The task ends soon after the rockets are launched, so their lock has to be asked as well.
  // Every LightningBoosterRocket holds it, also those fired by an item on the board.
  return _prelevelBoosterTask.IsRunning() ||
         GameplaySceneStateService::Instance().LightningBoosterRocketLock.IsLocked();
}

void GameplayPrelevelBoosterService::PlayEGOClockBooster(int extraTime, float speedMultiplier) {
  GameTimerService::Instance().ExpectTime(float(extraTime));
  _boosterContainer->SetLocalPosition({0, BoosterOffsetY, 0});
  _egoTimeBoosterTask =
      ScopeManager::Instance().CreateTask(ServiceScopeType::GameplayScope, PlayClock(extraTime, speedMultiplier));
}

Routine GameplayPrelevelBoosterService::PlayClock(int extraTime, float speed) {
  LockHold timer = GameTimerService::Instance().Pause();
  GameManager::Instance().Pause(true);
  // Touches come back as soon as the clock has acted, while the timer and the game wait for
  // another 1.05 / speed seconds.
  LockHold touches = InputListener::Instance().Hold();
  _egoClockBoosterItem->Object().SetActive(true);
  _egoClockBoosterItem->PlayAnimation(speed);
  _fadeSequence.Kill();
  _fadeEffect->Object().SetActive(true);
  // Goes dark at once instead of fading in, because the backdrop that darkened the screen until
  // now is hidden in the next step.
  _fadeEffect->SetAlpha(Dark);
  ModalBackdropService::Instance().Hide();  // the offer's backdrop would darken the screen even more while it fades
  // The waits are divided by the speed: at 2 the clock acts after about 1.39 seconds instead of
  // 2.77, and the game goes on after about 1.91.
  co_await Seconds(2.5222223 / speed);
  PlayFadeSequence(0);
  co_await Seconds(0.25 / speed);
  _egoClockBoosterItem->PlayBoosterEffect(extraTime, speed);
  _egoClockBoosterItem->Object().SetActive(false);
  touches.Release();
  co_await Seconds(1.05 / speed);
  timer.Release();
  GameManager::Instance().Pause(false);
}

// This is the straight distance from a point 1.5 above this object to the top of the board. It is
// never negative, and an offset to the side would add to it.
float GameplayPrelevelBoosterService::GetBoosterObjectSpawnOffsetY() const {
  const Vec3 middle = Object().Position() + Object().Up() * 1.5f;
  return glm::distance(middle, GameplayBoardService::Instance().DistanceCalculator().GetTopPosition());
}

// Starts from whatever alpha the killed fade left, so a change of direction doesn't jump. The
// sprite has to be active to be seen fading, and is switched off again once it has reached 0.
void GameplayPrelevelBoosterService::PlayFadeSequence(float target) {
  _fadeSequence.Kill();
  _fadeEffect->Object().SetActive(true);
  _fadeSequence = Sequence::Create(this)
                      .Append(Tween::FadeTo(*_fadeEffect, target, FadeTime).SetEase(Ease::InOutSine))
                      .OnComplete({this, [this, target] { _fadeEffect->Object().SetActive(target > 0); }});
}

// Killing the fade also drops the callback that would hide the sprite, so it is made clear and
// hidden here.
void GameplayPrelevelBoosterService::ResetService() {
  _egoTimeBoosterTask.Destroy();
  _fadeSequence.Kill();
  _fadeEffect->SetAlpha(0);
  for (const Component* shown : std::initializer_list<const Component*>{
           _fadeEffect.Get(), _megaLightningBoosterItem.Get(), _megaClockBoosterItem.Get(), _egoClockBoosterItem.Get()})
    shown->Object().SetActive(false);
}
}  // namespace game
