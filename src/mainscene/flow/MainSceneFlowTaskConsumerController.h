#pragma once
#include "foundation/containers/LockCounter.h"
#include "ui/flow/FlowTaskLane.h"

namespace game {
// Lets tasks of the home screen begin on the home page only. While the lane waits for that, the play button stays
// locked if a waiting task locks it.
class MainSceneFlowTaskConsumerController final : public FlowTaskConsumerController {
 public:
  bool IsConsumable() const override;
  void BeforeConsumableCheck() override;
  void AfterConsumableCheck() override { _playButtonHold.Release(); }
  void Reset() override { _playButtonHold.Release(); }

 private:
  LockHold _playButtonHold;
};
}  // namespace game
