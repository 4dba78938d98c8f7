#pragma once
#include <cstdint>
#include <optional>

#include "foundation/app/HomePageCrateData.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/scopes/Service.h"

namespace game {
// What must be remembered from scene to scene, and forgotten at a restart.
class ApplicationStateService final : public Service<ApplicationStateService, ServiceScopeType::ApplicationScope> {
 public:
  // The crate that the home page showed last; none before it first opened.
  std::optional<HomePageCrateData> LastShownCrateData;
  // The rank that the duck race showed last, or -1.
  int DiviVoriCachedRank = -1;
  // While held, a touch that ends is not handed over to a second finger.
  LockCounter DoubleInputLock{"Double Touch Counter"};
  // The server's second at which the home screen first opened, or 0.
  int64_t FirstMainSceneOpenTimeInSeconds = 0;
};
}  // namespace game
