#include "gameplay/boosters/TimeTrails.h"

#include <AudioTags.h>

#include <span>

#include "foundation/helpers/BezierUtils.h"
#include "foundation/scopes/ScopeManager.h"
#include "gameplay/effects/ParticleService.h"
#include "gameplay/effects/PoolableParticle.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "levels/session/PrelevelBoosterService.h"
#include "system/AudioService.h"

namespace game {
using enum ServiceScopeType;

namespace {
struct Trail {
  float Side;   // how far it swings out
  float Delay;  // how much longer it takes
};
constexpr Trail SmallTrails[] = {{-3.12f, 0}, {-1.21f, 0.065f}, {3.45f, 0.035f}};
constexpr Trail LargeTrails[] = {{-3.95f, 0.025f}, {-1.75f, 0.012f}, {-1.21f, 0}, {1.45f, 0.035f}, {3.75f, 0.065f}};
constexpr float SecondsPerUnit = 0.02f, StraightEnd = 9.65f, Fade = 0.5f;

Tween PlayTrail(const Trail& trail, Vec3 from, Vec3 timer, float speed) {
  const Vec3 end = timer - Normalized(timer - from) * StraightEnd;
  const float seconds = SecondsPerUnit * glm::distance(from, timer) + trail.Delay;
  PoolableParticle& sparks = ParticleService::Instance().PlayParticle(TimeTrailParticlePath, from);
  sparks.Play();
  sparks.WaitAndRecycle(seconds / speed + Fade, LevelSessionScope);
  return Tween::Follow(sparks.Object(),
                       BezierUtils::CalculateCubicBezierPath(from, from + Vec3(trail.Side, 0, 0), end, timer, 25),
                       seconds)
      .SetEase(Ease::InSine)
      .OnComplete({&sparks, [&sparks] { sparks.StopEmitting(); }});
}

Routine Carry(TimeTrails::Source source, Vec3 from, int seconds, float speed) {
  const bool isLarge = source != TimeTrails::Source::Board;
  const LockHold timeOffer = GameplaySceneStateService::Instance().TimeEgoPreventionLock.Hold();
  const Vec3 timer = GameplayUIService::Instance().TopPanel().GetTimerPosition();
  Sequence flight = Sequence::Create(&ScopeManager::Instance().GetServiceScope(LevelSessionScope)->ScopeObject());
  for (const Trail& trail : isLarge ? std::span<const Trail>(LargeTrails) : SmallTrails)
    flight.Insert(0, PlayTrail(trail, from, timer, speed));
  co_await flight.SetTimeScale(speed);
  PrelevelBoosterService::Instance().UseInGameTimeBooster(float(seconds), isLarge ? 0.45f : 0.25f,
                                                          source != TimeTrails::Source::Offer);
  AudioService::Instance().Play(isLarge ? AudioTag::Gameplay_Timer_Increase_Long
                                        : AudioTag::Gameplay_Timer_Increase_Short);
}
}  // namespace

void TimeTrails::Fly(Source source, Vec3 from, int seconds, float speed) {
  ScopeManager::Instance().CreateTask(LevelSessionScope, Carry(source, from, seconds, speed));
}
}  // namespace game
