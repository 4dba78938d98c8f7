/*
 * Plays the sound of moving rocks. A few times a second, Step samples the rocks in play, lets the
 * moving ones vote for their kind of sound, and calls Play for the winner or Stop if too few move.
 * _rolling holds the source of the marble sound while it plays, and is null otherwise.
 */
#include "modes/rescue/pile/RescueMovementAudioService.h"

#include <AudioTags.h>

#include <glm/geometric.hpp>

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueLevelItem.h"
#include "system/AudioService.h"

namespace game {
namespace {
constexpr int SampleStep = 3;  // only every third rock is looked at
constexpr float CheckInterval = 0.2f, MovingSpeedSqrThreshold = 0.5f, RockMovementTriggerThreshold = 0.05f;
}  // namespace

void RescueMovementAudioService::Step() {
  if (!AudioService::Instance().SfxEnabled()) return;
  _timer += Clock::Instance().FrameTime();
  if (_timer < CheckInterval) return;
  // Keeps the remainder, so that long frames do not stretch the average interval: 0.25 leaves
  // 0.05.
  _timer -= CheckInterval;
  int rocks = 0, sampled = 0, votes[2]{};
  for (const auto& item : RescueGameplayAreaService::Instance().Items()) {
    if (!item || !item->CanUseItem() || item->ItemClass() != RescueLevelItemClass::RockItem) continue;
    if (rocks++ % SampleStep != 0) continue;
    ++sampled;
    const Vec2 speed = item->Body().Velocity();
    // The sound's value is the index, so it must be 0 or 1. A comparison adds 1 for a moving rock
    // and 0 for a resting one.
    votes[int(static_cast<const RescueLevelRockItem&>(*item).MovementSound())] +=
        glm::dot(speed, speed) > MovingSpeedSqrThreshold;
  }
  // With 20 rocks sampled the limit is 1, so two must move; with 10 it is 0.5, and one is enough.
  // Without rocks, 0 <= 0 stops the sound.
  if (float(votes[0] + votes[1]) <= RockMovementTriggerThreshold * float(sampled)) return Stop();
  Play(votes[1] > votes[0] ? RescueMovementSoundType::MarbleRoll : RescueMovementSoundType::StoneTumble);
}

void RescueMovementAudioService::Play(RescueMovementSoundType sound) {
  auto& audio = AudioService::Instance();
  if (sound == RescueMovementSoundType::StoneTumble) {
    Stop();
    return audio.Play(AudioTag::Rescue_StoneTumble, AudioPlayMode::Multiple);
  }
  // The roll is started once and goes on across checks, whereas the tumble above is played anew at
  // each one.
  if (_rolling) return;
  auto& scope = *ScopeManager::Instance().GetServiceScope(ServiceScopeType::RescueLevelSessionScope);
  _rolling = &SceneObject::Create("RescueMarbleRollSfx", &scope.ScopeObject()).Add<AudioSource>();
  audio.PlayExternal(*_rolling, AudioTag::Rescue_MarbleRoll, true);
}
void RescueMovementAudioService::Stop() {
  if (!_rolling) return;
  // Taken from the audio service before its object is destroyed, so that the service does not keep
  // a source that is gone.
  if (auto* audio = AudioService::Find()) audio->RemoveExternal(_rolling);
  _rolling->Object().Destroy();
  _rolling = nullptr;
}
}  // namespace game
