#pragma once
#include <string>
#include <vector>

#include "foundation/scopes/Service.h"

namespace game {
class PoolableParticle;

constexpr const char* UndoParticlePath = "Particles/UndoParticle";
constexpr const char* ExplodeParticlePath = "Particles/ExplodeParticle";
constexpr const char* FreezeGunParticlePath = "Particles/FreezeGunParticle";
constexpr const char* FreezeGunHitParticlePath = "Particles/FreezeGunHitParticle";
constexpr const char* MergeParticlePath = "Particles/MergeParticle";
constexpr const char* TimeTrailParticlePath = "Particles/TimeTrailParticle";
constexpr const char* RocketExplodeParticlePath = "Particles/RocketExplode";
constexpr const char* GoalCompletedParticlePath = "Particles/GoalCompletedParticle";
constexpr const char* GoalCountUpdateParticlePath = "Particles/GoalCountUpdateParticle";
constexpr const char* ThunderImpactParticlePath = "Particles/ThunderImpactParticle";

// Effects of a level, taken from the level's pools and put in their places. They still have to be played.
class ParticleService final : public Service<ParticleService, ServiceScopeType::GameplayScope> {
 public:
  PoolableParticle& PlayParticle(const std::string& particlePath, Vec3 position);
  PoolableParticle& PlayParticle(const std::string& particlePath, SceneObject& parent);
  // Plays an effect at once. It ends by itself, or with the try at the level.
  void Burst(const std::string& particlePath, Vec3 position);
  // Flies along a path and then fades.
  PoolableParticle& PlayTrailParticle(const std::string& particlePath, Vec3 position, std::vector<Vec3> path,
                                      float timeOffset);
};
}  // namespace game
