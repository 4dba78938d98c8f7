/*
 * Wraps a particle system as a pooled object. It returns to its pool when the system reports that
 * it stopped or when a WaitAndRecycle task ends, whichever comes first, so both ways check
 * IsInPool before recycling.
 */
#include "gameplay/effects/PoolableParticle.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/ScopeManager.h"
#include "foundation/visuals/SortingExtensions.h"

namespace game {
COMPONENT(PoolableParticle);

void PoolableParticle::Created() {
  PoolableObject::Created();
  _particleSystem = Object().Get<engine::ParticleSystem>();
  _stopped = _particleSystem->Stopped.Subscribe({this, [this] {
    if (!IsInPool()) Recycle();
  }});
}

void PoolableParticle::Play() {
  _particleSystem->Play();
}
void PoolableParticle::StopEmitting() {
  _particleSystem->Stop();
}
void PoolableParticle::Stop(ParticleSystem::Reach reach, bool clears) {
  clears ? _particleSystem->Clear(reach) : _particleSystem->Stop(reach);
}

void PoolableParticle::AddSortingOffset(int offset) {
  SortingExtensions::AddSortingOffset(Object(), offset);
}

Task PoolableParticle::WaitAndRecycle(ServiceScopeType scope, Callback<> onCompleted, Callback<> onKill) {
  // A slow effect lasts longer.
  const float duration = _particleSystem->Duration() / std::max(_particleSystem->Speed(), 0.01f);
  return WaitAndRecycle(duration + _particleClearDurationOffset, scope, std::move(onCompleted), std::move(onKill));
}
Task PoolableParticle::WaitAndRecycle(float waitDuration, ServiceScopeType scope, Callback<> onCompleted,
                                      Callback<> onKill) {
  // By then the effect may already have returned to its pool and be in use again.
  const auto recycle = [this, life = InstanceId()] {
    // The id was taken when the task was created. A different one now means a later use, which
    // this task must not end.
    if (InstanceId() == life && !IsInPool()) Recycle();
  };
  return ScopeManager::Instance().CreateTask(
      scope, WaitAndInvoke({this, recycle}, waitDuration),
      {.OnCompleted = std::move(onCompleted), .OnKill = {this, [recycle, onKill] {
    // The caller's callback goes first, while the effect has not yet been cleared by recycling.
    onKill();
    recycle();
  }}});
}

void PoolableParticle::OnRecycle() {
  PoolableObject::OnRecycle();
  _particleSystem->Clear();
}
}  // namespace game
