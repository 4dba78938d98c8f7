#include "mainscene/flow/DelayFlowTask.h"

#include "mainscene/MenuInputService.h"

namespace game {
Routine DelayFlowTask::Run() {
  const auto hold = MenuInputService::Instance().HoldInput();
  co_await Seconds(_seconds);
}
}  // namespace game
