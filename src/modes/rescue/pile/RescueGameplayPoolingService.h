#pragma once
#include "foundation/pools/PoolingManager.h"
#include "levels/data/LevelMessages.h"

namespace game {
// The pools of things, rocks and effects in rescue levels.
class RescueGameplayPoolingService final
    : public Service<RescueGameplayPoolingService, ServiceScopeType::RescueGameplayScope>,
      public PoolingManager {
 public:
  static constexpr auto MatchItemPath = "RescueLevel/RescueMatchItem", RockPath = "RescueLevel/Rock",
                        MatchParticlePath = "Particles/MergeParticle";

  RescueGameplayPoolingService()
      : PoolingManager(ServiceScopeType::RescueGameplayScope, "RescuePooledObjectContainer") {}
  void Initialize(const RescueLevelData& level);
};
}  // namespace game
