#pragma once
#include "ui/flow/FlowTask.h"

namespace game {
// Shows at home what the keys of the last level have brought. Later tasks wait until the bar stands still, and the
// rewards have come.
// PENDING(mainscene): a BaseMainSceneFlowTask that RunsAnywhere and follows the flow's speed, which it hands on to its
// tile; it locks the buttons where LastLevel().IsRewardClaimed
class MarathonProgressFlowTask final : public FlowTask {
 public:
  explicit MarathonProgressFlowTask(int gainedKeys);
  static void Register(int gainedKeys);
  Routine BeforeRun() override;
  Routine Run() override;

 private:
  const int _gainedKeys;
};
}  // namespace game
