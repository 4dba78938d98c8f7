#pragma once
#include <cstdint>

#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"

namespace game {
// What must be remembered from scene to scene, and forgotten at a restart.
class ApplicationStateService final : public Service<ApplicationStateService, ServiceScopeType::ApplicationScope> {
 public:
  // PENDING(mainscene): LastShownCrateData, the crate that the home page showed last
  // The rank that the duck race showed last, or -1.
  int DiviVoriCachedRank = -1;
  // While held, a touch that ends is not handed over to a second finger.
  LockCounter DoubleInputLock{"Double Touch Counter"};
  // The server's second at which the home screen first opened, or 0.
  int64_t FirstMainSceneOpenTimeInSeconds = 0;
};
}  // namespace game
