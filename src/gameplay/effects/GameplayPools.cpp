/*
 * Fills the gameplay pools for the loaded level: match items by the level's own counts, effects by
 * fixed numbers, and the things of the treasure cave and the super ball only while those are
 * active. The level data has to be loaded first.
 */
#include "gameplay/effects/GameplayPools.h"

#include <LevelData.pb.h>

#include "events/treasurecave/TreasureCaveEventService.h"
#include "events/treasurecave/TreasureCaveTokenView.h"
#include "foundation/pools/PoolingServices.h"
#include "gameplay/effects/ParticleService.h"
#include "levels/data/LevelDataService.h"
#include "superball/SuperBallService.h"
#include "superball/level/SuperBallThunder.h"

namespace game {
// Bonus items may join those of the level.
constexpr int SpareMatchItems = 9;
// Board and goal counts are added up with the spare items: board entries of 30 and 24 and a goal
// of 9 give 30 + 24 + 9 + 9 = 72.
static int GetMatchItemCount() {
  const auto* level = LevelDataService::Instance().LevelData();
  Assert(level, "pools are filled for a level that is not loaded");
  int count = SpareMatchItems;
  for (const auto& entry : level->board()) count += entry.count();
  for (const auto& entry : level->goals()) count += entry.count();
  return count;
}

void FillGameplayPools() {
  auto& pools = GameplayPoolingService::Instance();
  pools.InitializePool("Items/MatchItem", GetMatchItemCount());
  // These paths are also the keys by which ParticleService spawns the effects.
  constexpr struct {
    const char* Path;
    int Count;
  } effects[] = {{UndoParticlePath, 3},          {ExplodeParticlePath, 5},       {FreezeGunParticlePath, 3},
                 {FreezeGunHitParticlePath, 3},  {MergeParticlePath, 5},         {TimeTrailParticlePath, 3},
                 {RocketExplodeParticlePath, 6}, {GoalCompletedParticlePath, 1}, {GoalCountUpdateParticlePath, 1}};
  for (const auto& [path, count] : effects) pools.InitializePool(path, count);
  if (TreasureCaveEventService::Instance().IsOnChallenge()) TreasureCaveTokenView::FillPools(pools);
  // Whatever a level needs without a super ball has to be filled above this return.
  if (!SuperBallService::Instance().IsSuperBallActive()) return;
  pools.InitializePool("Items/SuperBall/SuperBallItem", 2);
  for (const char* path : {SuperBallThunder::Path, ThunderImpactParticlePath}) pools.InitializePool(path, 30);
}
}  // namespace game
