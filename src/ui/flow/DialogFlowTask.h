#pragma once
#include <functional>

#include "ui/flow/FlowTask.h"
#include "ui/flow/MainSceneFlowTaskOrder.h"

namespace game {
// Opens a dialog on the home screen when its turn comes, and ends when no dialog is open any more. While the dialog
// stays open, no later task runs.
class DialogFlowTask final : public FlowTask {
 public:
  // `open` makes the dialog and shows it.
  DialogFlowTask(MainSceneFlowTaskOrder order, std::function<void()> open)
      : FlowTask(int(order)), _open(std::move(open)) {}
  // Puts it on the lane of the home screen.
  static void Register(MainSceneFlowTaskOrder order, std::function<void()> open);

  // PENDING(mainscene): a BaseMainSceneFlowTask, which also waits for the home page and locks the play button
  Routine BeforeRun() override;
  Routine Run() override;

 private:
  const std::function<void()> _open;
};
}  // namespace game
