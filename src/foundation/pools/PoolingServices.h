#pragma once
#include "foundation/pools/PoolingManager.h"

// The pools of each scope. Whoever takes copies from them fills them in advance, as gameplay/effects/GameplayPools.cpp.
namespace game {
class ApplicationPoolingService final : public Service<ApplicationPoolingService, ServiceScopeType::ApplicationScope>,
                                        public PoolingManager {
 public:
  ApplicationPoolingService() : PoolingManager(ServiceScopeType::ApplicationScope, "PooledObjectContainer") {}
};

class GameplayPoolingService final : public Service<GameplayPoolingService, ServiceScopeType::GameplayScope>,
                                     public PoolingManager {
 public:
  GameplayPoolingService() : PoolingManager(ServiceScopeType::GameplayScope, "PooledObjectContainer") {}
};

class MainScenePoolingService final : public Service<MainScenePoolingService, ServiceScopeType::MainSceneScope>,
                                      public PoolingManager {
 public:
  MainScenePoolingService() : PoolingManager(ServiceScopeType::MainSceneScope, "PooledObjectContainer") {}
};
// PENDING(modes/rescue): RescueGameplayPoolingService in the mode's folder, named by its GameScene, with a container
// named RescuePooledObjectContainer. It holds
// RescueLevel/RescueMatchItem by the counts of the level's items and items to spawn (negative ones add nothing), and
// RescueLevel/Rock 200 where the level has rock types
}  // namespace game
