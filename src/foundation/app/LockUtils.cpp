#include "foundation/app/LockUtils.h"

namespace game {
std::vector<LockHold> LockUtils::SafeLockInput(ServiceScopeType scene, bool alsoFlowTasks) {
  std::vector<LockHold> holds;
  if (scene == ServiceScopeType::GameplayScope) {
    // PENDING(gameplay): hold the lock of the gameplay input service
    if (alsoFlowTasks) {
      // PENDING(startup): hold the consume lock of the gameplay lane (FlowTaskService)
    }
  } else if (scene == ServiceScopeType::MainSceneScope) {
    // PENDING(mainscene): hold the lock of the home screen's input service, then all button locks
    // (MainSceneStateService)
    if (alsoFlowTasks) {
      // PENDING(startup): hold the lane lock, then the consume lock, of the main scene's lane (FlowTaskService)
    }
  }
  return holds;
}
}  // namespace game
