#pragma once
#include "foundation/pools/PoolingManager.h"

// The pools of each scope. Code that takes copies from them fills them in advance, as
// gameplay/effects/GameplayPools.cpp does.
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
}  // namespace game
