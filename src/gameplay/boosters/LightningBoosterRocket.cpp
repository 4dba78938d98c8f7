/*
 * Flies a rocket along a precomputed curve to an item, removes the item and pushes its
 * surroundings away. Initialize builds the path and a sequence whose tween calls Fly with the
 * progress; Fly turns this into a place on the path and lets BendPath correct the rest when the
 * target has moved. Hit ends the flight, either when the sequence completes or early when Target
 * finds the item gone. `_path`, `_distances` and `_segment` belong together: whoever changes the
 * path has to measure it again.
 */
#include "gameplay/boosters/LightningBoosterRocket.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/BezierUtils.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/ScopeManager.h"
#include "gameplay/GameplayActionService.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/effects/ParticleService.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/physics/GameplayExplosionService.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(LightningBoosterRocket);

namespace {
constexpr float SecondsPerUnit = 0.0385f, ExplosionRadius = 1.1f, ExplosionStrength = 1.2f;
constexpr float MaxMiss = 0.5f;  // how far the target may move before the path is bent to it
constexpr float MaxTurn = 30;    // degrees per frame
}  // namespace

LightningBoosterRocket& LightningBoosterRocket::Create(Vec3 position) {
  auto& session = *ScopeManager::Instance().GetServiceScope(ServiceScopeType::LevelSessionScope);
  auto& rocket = Instantiate<LightningBoosterRocket>("Items/LightningBoosterRocket", &session.ScopeObject());
  rocket.Object().SetPosition(position);
  return rocket;
}

void LightningBoosterRocket::Initialize(MatchItem& target, float delay, float controlOffset, AudioTag hitSound,
                                        LockHold heldUntilHit) {
  // Taken before the delay, so a rocket that still waits for its start counts as flying.
  _flight = GameplaySceneStateService::Instance().LightningBoosterRocketLock.Hold();
  _heldUntilHit = std::move(heldUntilHit);
  _targetItem = &target;
  _targetId = target.InstanceId();
  _hitSound = hitSound;

  const Vec3 start = Object().Position();
  const Vec3 corner = GameplayUIService::Instance().TopPanel().GetCornerPosition();
  // The first control point lies on the side opposite the start and the second mirrors it. With a
  // corner at x = 5 and an offset of 0.295, a rocket from the right is drawn to -6.475 and then to
  // 6.475.
  const float wide = controlOffset + 1, side = start.x > 0 ? -wide : wide;
  const Vec3 first{side * corner.x, wide * corner.y / 2, wide * corner.z}, second{-first.x, first.y, first.z};
  _path = BezierUtils::CalculateCubicBezierPath(start, first, second, target.Object().Position(), 25);
  _distances = BezierUtils::CalculateDistances(_path);

  // The time follows from the first path: 20 units take 0.77 seconds. It stays the same when the
  // path is bent, so a path that gets longer is flown faster.
  const float seconds = SecondsPerUnit * _distances.back();
  const auto fly = Tween::To(this, [] { return 0.f; }, [this](float progress) { Fly(progress); }, 1, seconds)
                       .SetEase(_animationCurve);
  const auto hit = [this] { Hit(); };
  // Keeps the rocket unseen during its delay; the scaling that starts with the flight brings it
  // out.
  Object().SetLocalScale(0);
  // The joined tweens start together with the flight. Insert counts from the start of the
  // sequence, so the delay has to be added to reach the middle of the flight, where the rocket is
  // largest.
  _sequence = Sequence::Create(this)
                  .Interval(delay)
                  .Call({this, [this] { _trailParticle->Play(); }})
                  .Append(fly)
                  .Join(Tween::ScaleTo(Object(), {0.785f, 0.785f, 1.15f}, 0.25f).SetEase(Ease::OutSine))
                  .Join(Tween::ScaleTo(*_scaleFixer, 1.75f, seconds / 2).SetEase(Ease::InSine))
                  .Insert(delay + seconds / 2, Tween::ScaleTo(*_scaleFixer, 1, seconds / 2).SetEase(Ease::OutSine))
                  .OnComplete({this, hit})
                  .SetTimeScale(GameplaySpeedService::Instance().LightningBoosterSpeedMultiplier());
}

MatchItem* LightningBoosterRocket::Target() const {
  return _targetItem && !_targetItem->IsInPool() && _targetItem->InstanceId() == _targetId ? _targetItem.Get()
                                                                                           : nullptr;
}

void LightningBoosterRocket::Fly(float progress) {
  const MatchItem* target = Target();
  if (!target) {
    LogManager::LogWarning(LogTag::Gameplay, "Target item to lightning booster is removed, removing rocket!");
    return Hit();
  }
  // Small moves are ignored, which saves measuring the path again in each frame.
  if (glm::distance(target->Object().Position(), _path.back()) > MaxMiss) BendPath(target->Object().Position());

  // Finds the segment by going on from the last one. With distances of 0, 2 and 5 and a way of 3,
  // the rocket is in segment 1, a third of the way through it. The bound in the loop keeps
  // `_segment + 1` a valid index.
  const float way = Clamp01(progress) * _distances.back();
  while (_segment + 2 < _path.size() && way > _distances[_segment + 1]) ++_segment;
  const Vec3 from = _path[_segment], to = _path[_segment + 1];
  const float begin = _distances[_segment], length = _distances[_segment + 1] - begin;
  // Two points in the same place give no direction and would divide by zero; the rocket keeps its
  // pose.
  if (length <= 0) return;
  Object().SetPose(Lerp(from, to, (way - begin) / length),
                   RotateTowards(Object().Rotation(), LookRotation(to - from), MaxTurn));
}

// Shifts the points ahead by their share of the remaining way. If the segment begins at 4 and the
// path ends at 10, a point at 7 moves by half and the last by the full distance. Points up to
// `_segment` stay, so the index and the distances behind the rocket remain right.
void LightningBoosterRocket::BendPath(Vec3 end) {
  const Vec3 move = end - _path.back();
  const float begin = _distances[_segment], rest = _distances.back() - begin;
  if (rest <= 0) return;
  for (size_t i = _segment + 1; i < _path.size(); ++i) _path[i] += move * ((_distances[i] - begin) / rest);
  _distances = BezierUtils::CalculateDistances(_path);
}

void LightningBoosterRocket::Hit() {
  const Vec3 position = Object().Position();
  // Stands before the test of the target, so a rocket whose target is gone still reports its share
  // of what was counted at the launch.
  GameplayActionService::Instance().OnItemVisuallyCollected(1, ItemCollectType::LightningBoosterRocket);
  ParticleService::Instance().Burst(RocketExplodeParticlePath, position);
  AudioService::Instance().Play(_hitSound);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  if (MatchItem* target = Target()) {
    // The explosion is given the target, so it has to come before the removal.
    GameplayExplosionService::Instance().CreateExplosion(position, ExplosionRadius, ExplosionStrength, target);
    target->RemoveByLightning();
  }
  // Hit can come from Fly while the sequence still runs; its completion would then call Hit a
  // second time.
  _sequence.Kill();
  // The locks end with the hit and not with the object, so nobody who asks them waits for the
  // smoke.
  _flight.Release();
  _heldUntilHit.Release();
  // The smoke stays a moment longer than the rocket.
  _scaleFixer->SetActive(false);
  // Subscribed before Stop, so that the event can't be missed even if it comes at once.
  _trailEnded = _trailParticle->Stopped.Subscribe({this, [this] { Object().Destroy(); }});
  _trailParticle->Stop();
}
}  // namespace game
