#pragma once
#include <optional>

#include "engine/drawing/ParticleSystem.h"
#include "foundation/pools/PoolableObject.h"
#include "foundation/scopes/ServiceScopeType.h"
#include "foundation/tasks/Task.h"

namespace game {
// An effect that gives itself back to its pool when it is over.
class PoolableParticle : public PoolableObject {
 public:
  void Created() override;
  void OnRecycle() override;

  void Play();
  // Particles that are already visible fade by themselves.
  void StopEmitting();
  void Stop(ParticleSystem::Reach reach, bool clears);
  bool IsPlaying() const { return _particleSystem->IsPlaying(); }
  engine::ParticleSystem& ParticleSystem() const { return *_particleSystem; }
  // Of all its renderers, until it is recycled.
  void AddSortingOffset(int offset);

  // Returns the effect to its pool after its duration, or after `waitDuration` seconds, and earlier if the scope
  // closes.
  Task WaitAndRecycle(ServiceScopeType scope, Callback<> onCompleted = {}, Callback<> onKill = {});
  Task WaitAndRecycle(float waitDuration, ServiceScopeType scope, Callback<> onCompleted = {}, Callback<> onKill = {});

 private:
  Ref<engine::ParticleSystem> _particleSystem;
  Subscription _stopped;
  float _particleClearDurationOffset = 0.5f;
  FIELDS(PoolableObject, _particleClearDurationOffset)
};
}  // namespace game
