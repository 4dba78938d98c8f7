#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"

namespace game {
// Lets the events of an animation play haptic pulses.
class HapticAnimationHelper : public Component {
 public:
  void PlayLightHaptic();
  void PlaySelectionHaptic();
  void PlayMediumHaptic();
};
}  // namespace game
