#pragma once
#include "assets/audio/AudioTag.h"
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace engine {
class ParticleSystem;
}

namespace game {
// Plays a sound whenever a particle system emits particles.
class ParticleEmitAudioPlayer : public Component {
 public:
  void LateUpdate() override;

 private:
  AudioTag _audioTag{};
  Ref<ParticleSystem> _sourceParticleSystem;
  int _previousParticleCount = 0;
  FIELDS(Component, _audioTag, _sourceParticleSystem)
};
}  // namespace game
