/*
 * Counts a level's time down and its elapsed time up, one frame at a time, and passes each new
 * value to the screen as text. SetTimerData has to come before the first Step.
 */
#include "modes/rescue/play/RescueGameTimerService.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "modes/rescue/play/RescueGameplayUIService.h"

namespace game {
// Seconds before the end at which a warning plays. The last one goes on until the end.
static constexpr float WarningThreshold1 = 30, WarningThreshold2 = 20, WarningThreshold3 = 10;

void RescueGameTimerService::SetTimerData(int duration) {
  _initialTime = _remainingTime = float(duration);
  UpdateTimerView();
}

void RescueGameTimerService::Step() {
  const float step = Clock::Instance().FrameTime(), before = _remainingTime;
  _elapsedTime += step;
  // Stops at 0, so the text and the ratio never turn negative.
  _remainingTime = std::max(before - step, 0.f);
  // True just in the frame that crosses the threshold: going from 30.01 to 29.99 passes 30, and
  // the next frame doesn't.
  const auto passes = [&](float threshold) { return before > threshold && _remainingTime <= threshold; };
  auto& view = RescueGameplayUIService::Instance();
  if (passes(WarningThreshold1) || passes(WarningThreshold2))
    view.PlayWarningSequence(false);
  else if (passes(WarningThreshold3))
    view.PlayWarningSequence(true);
  UpdateTimerView();
}

float RescueGameTimerService::GetRemainingTimeRatio() const {
  return _initialTime > 0 ? Clamp01(_remainingTime / _initialTime) : 0;
}
std::string RescueGameTimerService::GetRemainingTimeText() const {
  // Rounds up, so 59.2 shows as 1:00 and 0.3 as 0:01. 0:00 appears only when the time is really
  // up.
  const int seconds = int(std::ceil(_remainingTime));
  return fmt::format("{}:{:02}", seconds / 60, seconds % 60);
}
void RescueGameTimerService::UpdateTimerView() const {
  RescueGameplayUIService::Instance().ShowTime(GetRemainingTimeText());
}
}  // namespace game
