#pragma once
#include "mainscene/flow/BaseMainSceneFlowTask.h"

namespace game {
// Shows the things of a pack that the won level has unlocked.
class PackJourneyShowItemUnlockedFlowTask final : public BaseMainSceneFlowTask {
 public:
  explicit PackJourneyShowItemUnlockedFlowTask(int packIndex)
      : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::PackJourneyShowItemUnlocked), _packIndex(packIndex) {}

  bool ShouldLockButtons() override { return true; }
  bool IsAvailablePreCheck() override;
  Routine Run() override;

 private:
  const int _packIndex;
};
}  // namespace game
