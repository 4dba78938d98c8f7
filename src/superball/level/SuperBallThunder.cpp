#include "superball/level/SuperBallThunder.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"
#include "gameplay/effects/ParticleService.h"
#include "gameplay/effects/PoolableParticle.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/physics/GameplayExplosionService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(SuperBallThunder);
OPERATION(SuperBallThunder, OnThunderImpact);
OPERATION(SuperBallThunder, OnThunderSoundShouldPlay);

void SuperBallThunder::Initialize(MatchItem& target, Callback<> onImpact, std::shared_ptr<LockHold> lightning,
                                  bool isHeard) {
  _matchItem = &target;
  _onImpact = std::move(onImpact);
  _lightning = std::move(lightning);
  _isHeard = isHeard;
  target.Enable(false);
  _itemPosition = target.Object().Position();
  const auto& camera = CameraService::Instance();
  Object().SetPose(_itemPosition + Normalized(camera.Camera().Object().Position()) * 5.f, camera.GetCameraRotation());
  Object().SetLocalScale(Random::Instance().Float(0.95f, 1.05f));
  _thunderSprite->SetFlipX(Random::Instance().Int(0, 2) == 0);
  _animator->Play("Play");
}

void SuperBallThunder::OnThunderSoundShouldPlay() {
  if (_isHeard) AudioService::Instance().Play(AudioTag::Super_Ball_Thunder_Hit);
}

void SuperBallThunder::OnThunderImpact() {
  constexpr float radius = 1.1f, strength = 1.2f, staysFor = 25 / 60.f;
  GameplayExplosionService::Instance().CreateExplosion(_itemPosition, radius, strength, _matchItem.Get());
  if (_matchItem) _matchItem->RemoveByThunder({});
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  ParticleService::Instance().Burst(ThunderImpactParticlePath, Object().Position());
  _disappearing = ScopeManager::Instance().CreateTask(ServiceScopeType::LevelSessionScope,
                                                      WaitAndInvoke({this, [this] { Recycle(); }}, staysFor));
  _onImpact();
}

void SuperBallThunder::OnRecycle() {
  PoolableObject::OnRecycle();
  _disappearing.Destroy();
  _matchItem = nullptr;
  _onImpact = {};
  _lightning.reset();
}
}  // namespace game
