#pragma once
#include "ui/flow/FlowTask.h"
#include "ui/flow/MainSceneFlowTaskOrder.h"

namespace game {
// The home screen does not hear touches during its first moments, so that nobody presses a button by accident.
class DelayFlowTask final : public FlowTask {
 public:
  explicit DelayFlowTask(float seconds) : FlowTask(int(MainSceneFlowTaskOrder::InstantDelay)), _seconds(seconds) {}
  Routine Run() override;

 private:
  const float _seconds;
};
}  // namespace game
