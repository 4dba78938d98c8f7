/*
 * Shoots a frost particle from the button at the timer and freezes the time for ten seconds when
 * it arrives. UseBooster takes the holds and starts the button's animation, Shoot launches the
 * particle after a delay, and the end of the particle's tween calls OnHit, which gives up the
 * pause and starts the freeze. The holds of a shot travel along in the callbacks rather than in a
 * member, while `_booster` covers the time from the tap to the launch.
 */
#include "gameplay/boosters/FreezeBoosterButton.h"

#include <AudioTags.h>

#include "engine/scene/ComponentClass.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/effects/ParticleService.h"
#include "gameplay/effects/PoolableParticle.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/timer/GameTimerService.h"
#include "gameplay/timer/GameplayFreezeEffect.h"
#include "gameplay/timer/GameplayTimer.h"
#include "levels/session/LevelDependencies.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(FreezeBoosterButton);

namespace {
constexpr float FreezeDurationInSeconds = 10, FrostFade = 1.85f;
}

int FreezeBoosterButton::GetEnabledLevel() const {
  return LevelDependencies::FreezeBoosterUnlock;
}
bool FreezeBoosterButton::ReadyToUse() const {
  return !GameplaySceneStateService::Instance().FreezeBoosterLock.IsLocked();
}

void FreezeBoosterButton::UseBooster() {
  GameplayBoosterButton::UseBooster();
  auto& state = GameplaySceneStateService::Instance();
  _booster = state.FreezeBoosterLock.Hold();
  const float speed = GameplaySpeedService::Instance().FreezeBoosterSpeedMultiplier();
  PlayUseAnimation(speed);
  auto& time = GameTimerService::Instance();
  time.ExpectFreeze(FreezeDurationInSeconds);
  // The pointer is shared because the delayed call and the later hit both have to reach the same
  // two holds.
  const auto shot = std::make_shared<Shot>(time.Pause(), state.TimeEgoPreventionLock.Hold());
  // The delay shrinks with the animation: at a speed of 2 the shot leaves after 0.4 seconds.
  After(0.8f / speed, {this, [this, speed, shot] { Shoot(speed, shot); }});
}

void FreezeBoosterButton::Shoot(float speed, std::shared_ptr<Shot> shot) {
  // Released at the launch and not at the hit, so ReadyToUse is true again while the particle
  // still flies.
  _booster.Release();
  AudioService::Instance().Play(AudioTag::Gameplay_Booster_Freeze);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  const Vec3 from = _referencePoint->Position();
  const Vec3 timer = GameplayUIService::Instance().TopPanel().GetTimerPosition();
  const Ref<PoolableParticle> frost = &ParticleService::Instance().PlayParticle(FreezeGunParticlePath, from);
  frost->Play();
  const auto hit = [this, shot = std::move(shot), frost, timer] {
    OnHit(timer, *shot);
    // The particle may be gone by now. The freeze has been started above in that case too; just
    // the clearing away of the particle is skipped.
    if (!frost) return;
    frost->StopEmitting();
    frost->WaitAndRecycle(0.5f, ServiceScopeType::LevelSessionScope);
  };
  // Flies at a constant speed: 50 units take 0.69 seconds before the time scale is applied.
  const float seconds = glm::distance(from, timer) * 0.0138f;
  // Kill would drop the earlier shot's callback, and with it its freeze.
  _particleSequence.Complete();  // an earlier shot that still flies hits at once
  _particleSequence = Sequence::Create(this)
                          .Append(Tween::MoveTo(frost->Object(), timer, seconds).SetEase(Ease::Linear))
                          .OnComplete({this, hit})
                          .SetTimeScale(speed);
}

void FreezeBoosterButton::OnHit(Vec3 timer, Shot& shot) {
  auto& time = GameTimerService::Instance();
  auto& ui = GameplayUIService::Instance();
  // Gives back the pause and the hold on the offer; from here on the freeze stops the time.
  shot = {};
  time.Freeze(FreezeDurationInSeconds, {this, [] {
    auto& screen = GameplayUIService::Instance();
    screen.FreezeEffect().PlayFadeOut(FrostFade);
    screen.TopPanel().Timer().ShowSnowflakeIcon(false);
  }});
  ui.FreezeEffect().PlayFadeIn();
  ui.TopPanel().Timer().ShowSnowflakeIcon(true);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  ParticleService::Instance().Burst(FreezeGunHitParticlePath, timer);
}

// Kills the flight instead of completing it, as completing would freeze the timer of the next try.
// The frost and the snowflake are cleared directly, without waiting for the callback that ends a
// freeze.
void FreezeBoosterButton::Reset() {
  GameplayBoosterButton::Reset();
  _particleSequence.Kill();
  auto& ui = GameplayUIService::Instance();
  ui.FreezeEffect().Reset();
  ui.TopPanel().Timer().ShowSnowflakeIcon(false);
}
}  // namespace game
