#pragma once
#include <vector>

#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/ServiceScopeType.h"

namespace game {
class LockUtils {
 public:
  // The player may not act in this scene while the returned holds live: neither touch things nor press buttons. With
  // the flow tasks, no dialog or animation of that scene begins by itself either. Only the home screen and the scene of
  // match levels can be held so.
  [[nodiscard]] static std::vector<LockHold> SafeLockInput(ServiceScopeType scene, bool alsoFlowTasks);
};
}  // namespace game
