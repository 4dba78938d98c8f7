#pragma once
#include <string>

#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"

namespace game {
// The time of a level. It stands still while the game is paused, and while it is frozen.
class GameTimerService final : public Service<GameTimerService, ServiceScopeType::LevelSessionScope> {
 public:
  void SetTimerData(const LevelData& levelData);
  // For a resumed level.
  void OverrideTimerData(float initial, float remaining);
  // Once per frame while the level is played.
  void Step();

  // Also adds to the initial time, so that stars stay as hard to get.
  void AddTime(float seconds);
  // A clock was used and will add these seconds when its animation ends. A save made before that includes them.
  void ExpectTime(float seconds) { _expectedTime += seconds; }
  float GetExpectedTime() const { return _expectedTime; }
  void Freeze(float seconds, Callback<> onComplete);
  // The same for a freeze whose shot has yet to hit.
  void ExpectFreeze(float seconds) { _expectedFreezeTime += seconds; }
  // For how many seconds the time will stand still.
  float GetFreezeTime() const { return _remainingFreezeTime + _expectedFreezeTime; }
  bool IsFrozen() const { return _isFrozen; }
  void UpdateFrozenState(bool frozen);
  // Stops the timer alone while the hold lives, as when a booster begins.
  LockHold Pause() { return _pause.Hold(); }

  int CalculateStarCount() const;
  float GetInitialTime() const { return _initialTime; }
  float GetRemainingTime() const { return _remainingTime; }
  float GetElapsedTime() const { return _elapsedTime; }
  float GetRemainingTimeRatio() const;
  std::string GetRemainingTimeText() const;
  void UpdateTimerView(bool forceDefault);

 private:
  void TryPlayTimeWarning(float lastRemaining) const;

  LockCounter _pause{"GameTimerPause"};
  bool _isFrozen = false;
  float _elapsedTime = 0, _initialTime = 0, _remainingTime = 0, _expectedTime = 0;
  float _initialFreezeTime = 0, _remainingFreezeTime = 0, _expectedFreezeTime = 0;
  float _nextProgressReport = 0;  // the elapsed time at which analytics gets its next sample
  // What must be left of the time for three stars and for two.
  float _star3Ratio = 0, _star2Ratio = 0;
  Callback<> _onFreezeComplete;
};
}  // namespace game
