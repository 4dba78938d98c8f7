/*
 * Plays single pulses and timed rows of them. Initialize must come first, since both flags start
 * as false and block everything. A sequence sends its pulses through PlayHapticFeedback, so
 * switching haptics off midway silences the rest.
 */
#include "system/HapticFeedbackService.h"

#include <algorithm>

#include "database/dao/GeneralDao.h"
#include "engine/device/Device.h"

namespace game {
void HapticFeedbackService::Initialize() {
  _isAvailable = AndroidHapticService::Instance().Initialize();
  _isEnabled = GeneralPreferences::HapticEnabled();
}
void HapticFeedbackService::SetEnabled(bool enabled) {
  _isEnabled = enabled;
  GeneralPreferences::SetHapticEnabled(enabled);
}

void HapticFeedbackService::PlayHapticFeedback(HapticFeedbackType intensity) {
  if (!_isAvailable || !_isEnabled) return;
  // Each kind has its own slot, so a Light and a Medium pulse may share a frame, but two Light
  // ones may not.
  long& last = _lastTriggerFrame[size_t(intensity)];
  const long frame = Clock::Instance().FrameNumber();
  if (last >= frame) return;
  last = frame;
  Device::Instance().Vibrate(AndroidHapticService::Instance().GetHapticStrength(intensity));
}

void HapticFeedbackService::PlayHapticFeedbackSequence(const HapticFeedbackSequence& sequence) {
  if (!_isAvailable || !_isEnabled || sequence.Delays.empty()) return;
  Sequence playing = Sequence::Create(this).Interval(sequence.Delays[0]);
  for (size_t i = 0; i < sequence.Pulses.size(); ++i) {
    playing.Call({this, [this, pulse = sequence.Pulses[i]] { PlayHapticFeedback(pulse); }});
    // With 7 pulses and waits of 0.267 and 0.1, they come at 0.267, 0.367 and so on up to 0.867
    // seconds.
    playing.Interval(sequence.Delays[std::min(i + 1, sequence.Delays.size() - 1)]);
  }
  // Finished sequences are dropped only here, when another one starts.
  std::erase_if(_activeSequences, [](const Sequence& s) { return !s.IsActive(); });
  _activeSequences.push_back(playing);
}
void HapticFeedbackService::StopActiveSequences() {
  for (; !_activeSequences.empty(); _activeSequences.pop_back()) _activeSequences.back().Kill();
}
}  // namespace game
