/*
 * Extends Blocker with a score, a hit count and states. SetState picks the text, the animation,
 * the collider size and the push config, while OnHit tells the callback of hits for as long as the
 * bumper is active. Initialize has to come first, because it records the collider size to which
 * the other methods refer.
 */
#include "events/spacetrip/board/Bumper.h"

#include "engine/animation/Animator.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/physics2d/Collider2D.h"
#include "engine/scene/ComponentClass.h"
#include "events/spacetrip/board/SpaceTripRandomService.h"
#include "foundation/texts/TypesetterTemplate.h"

namespace game {
COMPONENT(Bumper);

static CapsuleCollider2D& ColliderOf(const Component& component) {
  return *component.Object().Get<CapsuleCollider2D>();
}

void Bumper::Initialize(Callback<> onHit) {
  _initialColliderSize = ColliderOf(*this).Size();
  _onHit = std::move(onHit);
  Blocker::Initialize(_isSideBumper ? SpaceTripConfig::SideBumper : SpaceTripConfig::MiddleBumper);
}

void Bumper::SetState(int baseScore, int hitCount, State state) {
  // Jackpot counts as active too, so its hits still reach the callback.
  _isActive = state != State::Disabled;
  if (state == State::Disabled) {
    SetConfig(SpaceTripConfig::Blocker);
    _bumperText->SetText("");
    _animator->Play("Disabled");
  } else {
    // A base score of 50 reads 500 during the jackpot.
    _bumperText->SetText(std::to_string(state == State::Jackpot ? baseScore * 10 : baseScore));
    for (size_t i = 0; i < _hitBars.size(); ++i) _hitBars[i]->SetActive(int(i) < hitCount);
  }
  if (state == State::Jackpot) {
    _animator->Play("Jackpot");
    _jackpotParticle->Play();
  } else {
    _jackpotParticle->Stop();
  }
  // Only an active bumper with no hit or one hit goes on. The first hit takes back the enlarged
  // collider. A count of 0 also starts the idle animation and restores the bumper config, which
  // Disabled had replaced.
  if (state != State::Active || hitCount > 1) return;
  ColliderOf(*this).SetSize(_initialColliderSize);
  if (hitCount == 1) return;
  _animator->Play("Idle");
  SetConfig(_isSideBumper ? SpaceTripConfig::SideBumper : SpaceTripConfig::MiddleBumper);
}
void Bumper::IncreaseColliderForInitialHit() {
  ColliderOf(*this).SetSize(_initialColliderSize * 1.65f);
}

void Bumper::OnHit(RigidBody2D& ball) {
  // The callback comes last because it may lead to SetState. Called earlier, it could change the
  // config and the sound of the very hit that is being handled.
  const bool wasActive = _isActive;
  if (wasActive) _animator->Play("Hit");
  Blocker::OnHit(ball);
  if (wasActive) _onHit();
}
// While the bumper scores, SpaceTripGameController plays the sounds, which rise with every hit.
void Bumper::PlayHitSound() {
  if (!_isActive) Blocker::PlayHitSound();
}
// A side bumper that no longer scores sends the ball up. Otherwise it could be caught between bumper and wall.
Vec2 Bumper::CalculateForceVector(Vec2 ball) const {
  if (_isActive || !_isSideBumper) return Blocker::CalculateForceVector(ball);
  const float angle = SpaceTripRandomService::Instance().Random(45, 75);
  // Positive angles turn counterclockwise, so a bumper on the left needs a negative one: -60 turns
  // straight up into about (0.87, 0.5), up and towards the middle.
  return Turned({0, 1}, Object().LocalPosition().x < 0 ? -angle : angle);
}
}  // namespace game
