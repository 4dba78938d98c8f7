/*
 * Takes effects from the gameplay pools by path and places them. PlayParticle leaves starting and
 * recycling to the caller, Burst does both itself, and a trail stops emitting at the end of its
 * flight but still has to be started by the caller.
 */
#include "gameplay/effects/ParticleService.h"

#include "engine/tweens/Tween.h"
#include "foundation/pools/PoolingServices.h"
#include "gameplay/effects/PoolableParticle.h"

namespace game {
PoolableParticle& ParticleService::PlayParticle(const std::string& particlePath, Vec3 position) {
  // The cast is unchecked, so the path must name a pool of PoolableParticle objects.
  auto& particle = static_cast<PoolableParticle&>(GameplayPoolingService::Instance().Spawn(particlePath));
  particle.Object().SetPosition(position);
  return particle;
}
PoolableParticle& ParticleService::PlayParticle(const std::string& particlePath, SceneObject& parent) {
  auto& particle = static_cast<PoolableParticle&>(GameplayPoolingService::Instance().Spawn(particlePath, &parent));
  particle.Object().SetLocalPosition(Vec3(0));
  return particle;
}
void ParticleService::Burst(const std::string& particlePath, Vec3 position) {
  PoolableParticle& particle = PlayParticle(particlePath, position);
  particle.Play();
  particle.WaitAndRecycle(ServiceScopeType::LevelSessionScope);
}
PoolableParticle& ParticleService::PlayTrailParticle(const std::string& particlePath, Vec3 position,
                                                     std::vector<Vec3> path, float timeOffset) {
  PoolableParticle& particle = PlayParticle(particlePath, position);
  // The offset lengthens the flight and doesn't delay it: 0.2 gives 0.65 seconds.
  Tween::Follow(particle.Object(), std::move(path), timeOffset + 0.45f)
      .SetEase(Ease::InSine)
      .OnComplete({&particle, [&particle] { particle.StopEmitting(); }});
  return particle;
}
}  // namespace game
