#pragma once
#include "foundation/pools/PoolingManager.h"

// The pools of each scope. What they hold in advance stands in PoolingServices.cpp.
namespace game {
class ApplicationPoolingService final : public Service<ApplicationPoolingService, ServiceScopeType::ApplicationScope>,
                                        public PoolingManager {
 public:
  ApplicationPoolingService();
  void Initialize();
};

class GameplayPoolingService final : public Service<GameplayPoolingService, ServiceScopeType::GameplayScope>,
                                     public PoolingManager {
 public:
  static constexpr const char* UndoParticlePath = "Particles/UndoParticle";
  static constexpr const char* ExplodeParticlePath = "Particles/ExplodeParticle";
  static constexpr const char* FreezeGunParticlePath = "Particles/FreezeGunParticle";
  static constexpr const char* FreezeGunHitParticlePath = "Particles/FreezeGunHitParticle";
  static constexpr const char* MergeParticlePath = "Particles/MergeParticle";
  static constexpr const char* TimeTrailParticlePath = "Particles/TimeTrailParticle";
  static constexpr const char* RocketExplodeParticlePath = "Particles/RocketExplode";
  static constexpr const char* GoalCompletedParticlePath = "Particles/GoalCompletedParticle";
  static constexpr const char* GoalCountUpdateParticlePath = "Particles/GoalCountUpdateParticle";
  static constexpr const char* ThunderImpactParticlePath = "Particles/ThunderImpactParticle";

  GameplayPoolingService();
  // For the level that is loaded.
  void Initialize();
};

class MainScenePoolingService final : public Service<MainScenePoolingService, ServiceScopeType::MainSceneScope>,
                                      public PoolingManager {
 public:
  MainScenePoolingService();
  void InitializeSocialPagePools();
  void InitializeLeaderboardPagePools();
};

class RescueGameplayPoolingService final
    : public Service<RescueGameplayPoolingService, ServiceScopeType::RescueGameplayScope>,
      public PoolingManager {
 public:
  RescueGameplayPoolingService();
  // For the rescue level that is loaded.
  void Initialize();
};
}  // namespace game
