#pragma once
#include <string>

#include "foundation/scopes/Service.h"

namespace game {
// The time that is left to free the captive.
class RescueGameTimerService final : public Service<RescueGameTimerService, ServiceScopeType::RescueLevelSessionScope> {
 public:
  void SetTimerData(int duration);
  // Call this in each frame while the level is played. Warns when little time is left.
  void Step();

  float GetRemainingTime() const { return _remainingTime; }
  float GetElapsedTime() const { return _elapsedTime; }
  // The ratio falls from 1 to 0, while the progress rises from 0 to 1.
  float GetRemainingTimeRatio() const;
  float GetTimeProgress() const { return 1 - GetRemainingTimeRatio(); }
  std::string GetRemainingTimeText() const;

 private:
  void UpdateTimerView() const;
  float _elapsedTime = 0, _initialTime = 0, _remainingTime = 1;
};
}  // namespace game
