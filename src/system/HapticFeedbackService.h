#pragma once
#include <array>
#include <vector>

#include "engine/tweens/Tween.h"
#include "foundation/scopes/Service.h"
#include "system/HapticFeedbackSequence.h"

namespace game {
// Short vibrations for what the fingers do, if the device has them and the player wants them.
class HapticFeedbackService final : public Service<HapticFeedbackService, ServiceScopeType::ApplicationScope> {
 public:
  void Initialize();
  void Destroy() override { StopActiveSequences(); }

  bool Available() const { return _isAvailable; }
  bool Enabled() const { return _isEnabled; }
  void SetEnabled(bool enabled);

  // Plays each kind of pulse at most once per frame.
  void PlayHapticFeedback(HapticFeedbackType intensity);
  void PlayHapticFeedbackSequence(const HapticFeedbackSequence& sequence);
  void StopActiveSequences();

 private:
  bool _isAvailable = false, _isEnabled = false;
  std::array<long, 6> _lastTriggerFrame{};
  std::vector<Sequence> _activeSequences;
};
}  // namespace game
