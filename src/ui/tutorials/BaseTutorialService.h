#pragma once
#include "foundation/containers/LockCounter.h"

namespace game {
// Knows whether a lesson runs. The back key does nothing then.
class BaseTutorialService {
 public:
  bool IsTutorialActive() const { return _running.IsLocked(); }
  // A lesson runs until the hold is dropped.
  LockHold OnTutorialStarted() { return _running.Hold(); }

 private:
  LockCounter _running{"TutorialLock"};
};
}  // namespace game
