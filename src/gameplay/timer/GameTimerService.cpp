/*
 * Counts down a level's time and turns what is left into stars, text and a bar. SetTimerData or
 * OverrideTimerData gives the starting values. Step then takes the frame time off either the
 * remaining time or the freeze, while the elapsed time runs on through both. Warnings, analytics
 * samples and the end of a freeze come out of the same step, and UpdateTimerView hands the result
 * to the panel's timer.
 */
#include "gameplay/timer/GameTimerService.h"

#include <algorithm>
#include <cmath>

#include "LevelData.pb.h"
#include "abtest/services/StarGainAbService.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/timer/GameplayTimer.h"

namespace game {
namespace {
constexpr float WarningThreshold1 = 30, WarningThreshold2 = 20, WarningThreshold3 = 10;

float Share(float part, float whole) {
  return whole > 0 ? Clamp01(part / whole) : 0;
}
GameplayTimer& View() {
  return GameplayUIService::Instance().TopPanel().Timer();
}
}  // namespace

void GameTimerService::SetTimerData(const LevelData& levelData) {
  _initialTime = _remainingTime = float(levelData.duration());
  const StarRatios& ratios = StarGainAbService::Instance().GetStarRatios(levelData.difficulty());
  _star2Ratio = ratios[1];
  _star3Ratio = ratios[2];
  UpdateTimerView(false);
}
void GameTimerService::OverrideTimerData(float initial, float remaining) {
  _initialTime = initial;
  _remainingTime = remaining;
  // AddTime raises both values alike, so their difference is the time spent outside freezes.
  _elapsedTime = initial - remaining;
  UpdateTimerView(false);
}

void GameTimerService::Step() {
  if (_pause.IsLocked()) return;
  const float time = Clock::Instance().FrameTime();
  _elapsedTime += time;
  if (_isFrozen) {
    _remainingFreezeTime = std::max(_remainingFreezeTime - time, 0.f);
    if (_remainingFreezeTime == 0) {
      UpdateFrozenState(false);
      // The field is emptied before the call, so a callback that freezes again can store a new one
      // without losing it.
      std::exchange(_onFreezeComplete, {})();
    }
  } else {
    const float last = _remainingTime;
    _remainingTime = std::max(_remainingTime - time, 0.f);
    TryPlayTimeWarning(last);
  }
  if (_elapsedTime >= _nextProgressReport) {
    _nextProgressReport = _elapsedTime + GameplayAnalyticsService::ProgressInterval;
    GameplayAnalyticsService::Instance().RegisterProgress();
  }
  UpdateTimerView(false);
}

void GameTimerService::TryPlayTimeWarning(float last) const {
  // A threshold counts in the one step that crosses it: going from 10.01 to 9.99 passes 10, the
  // next step does not.
  const auto passes = [&](float threshold) { return last > threshold && _remainingTime <= threshold; };
  if (passes(WarningThreshold3) && last <= WarningThreshold2)
    View().PlayTimeWarningSequence(true);
  else if (passes(WarningThreshold1) || passes(WarningThreshold2))
    View().PlayTimeWarningSequence(false);
}

void GameTimerService::AddTime(float seconds) {
  const float last = _remainingTime;
  _initialTime += seconds;
  _remainingTime += seconds;
  _expectedTime = std::max(_expectedTime - seconds, 0.f);
  // The warning at 10 is the one that loops, so it must be ended: from 8 seconds, adding 5 gives
  // 13 and stops it, adding 1 leaves it blinking.
  if (last <= WarningThreshold3 && _remainingTime > WarningThreshold3) View().StopTimeWarningSequence();
  UpdateTimerView(true);
}

void GameTimerService::Freeze(float seconds, Callback<> onComplete) {
  UpdateFrozenState(true);
  _onFreezeComplete = std::move(onComplete);
  // Freezes add up: 10 seconds on top of 4 left make 14, which also becomes the full bar. The
  // newer callback replaces the older one and runs when the sum is used up.
  _remainingFreezeTime += seconds;
  _expectedFreezeTime = std::max(_expectedFreezeTime - seconds, 0.f);
  _initialFreezeTime = _remainingFreezeTime;
}
void GameTimerService::UpdateFrozenState(bool frozen) {
  _isFrozen = frozen;
  View().EnableFreezeTimer(frozen);
}

int GameTimerService::CalculateStarCount() const {
  return _remainingTime >= _initialTime * _star3Ratio ? 3 : _remainingTime >= _initialTime * _star2Ratio ? 2 : 1;
}
float GameTimerService::GetRemainingTimeRatio() const {
  return Share(_remainingTime, _initialTime);
}
std::string GameTimerService::GetRemainingTimeText() const {
  // Rounds up, so 0:00 shows when nothing is left: 65.2 seconds give 66, written 1:06.
  const int seconds = int(std::ceil(_remainingTime));
  return fmt::format("{}:{:02}", seconds / 60, seconds % 60);
}
void GameTimerService::UpdateTimerView(bool forceDefault) {
  if (!_isFrozen || forceDefault) return View().SetDefaultTimer(GetRemainingTimeText(), GetRemainingTimeRatio());
  View().SetFreezeTimer(fmt::format("{}", int(RoundHalfEven(_remainingFreezeTime))),
                        Share(_remainingFreezeTime, _initialFreezeTime));
}
}  // namespace game
