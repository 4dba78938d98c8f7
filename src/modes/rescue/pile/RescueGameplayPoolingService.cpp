#include "modes/rescue/pile/RescueGameplayPoolingService.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include <algorithm>

namespace game {
void RescueGameplayPoolingService::Initialize(const RescueLevelData& level) {
  int count = 0;
  for (const auto* entries : {&level.items(), &level.itemstospawn()})
    for (const auto& entry : *entries) count += std::max(entry.count(), 0);
  InitializePool(MatchItemPath, count);
  constexpr int rocks = 200, effects = 6;
  if (level.rocktypes_size() > 0) InitializePool(RockPath, rocks);
  InitializePool(MatchParticlePath, effects);
}
}  // namespace game
