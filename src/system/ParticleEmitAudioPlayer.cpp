/*
 * Compares the live particles with the count of the last update; a rise plays the sound once,
 * however many were added.
 */
#include "system/ParticleEmitAudioPlayer.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "system/AudioService.h"

namespace game {
COMPONENT(ParticleEmitAudioPlayer);

void ParticleEmitAudioPlayer::LateUpdate() {
  const int count = _sourceParticleSystem->LiveCount();
  if (count > std::exchange(_previousParticleCount, count)) AudioService::Instance().Play(_audioTag);
}
}  // namespace game
