#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// The time in the top panel: an hourglass, a bar that runs empty, and a bar of its own while the time is frozen.
class GameplayTimer : public Component {
 public:
  void Initialize();

  void SetDefaultTimer(const std::string& text, float ratio);
  void SetFreezeTimer(const std::string& text, float ratio);
  void EnableFreezeTimer(bool enable);

  // Blinks red beside the time, once or until it is stopped.
  void PlayTimeWarningSequence(bool loop);
  void StopTimeWarningSequence();
};
}  // namespace game
