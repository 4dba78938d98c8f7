#pragma once
#include "foundation/scopes/Service.h"
#include "modes/rescue/pile/RescueItemData.h"

namespace engine {
class AudioSource;
}

namespace game {
// Rocks rumble while enough of them move.
class RescueMovementAudioService final
    : public Service<RescueMovementAudioService, ServiceScopeType::RescueLevelSessionScope> {
 public:
  // Call this in each frame while the level is played.
  void Step();
  void Stop();
  void Destroy() override { Stop(); }

 private:
  void Play(RescueMovementSoundType sound);
  float _timer = 0;
  Ref<AudioSource> _rolling;  // while marbles roll
};
}  // namespace game
