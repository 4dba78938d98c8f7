#include "player/LevelWonClaimSortService.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace game {
void LevelWonClaimSortService::RegisterClaimOperation(LevelWonClaimSortOrder order, std::function<void()> claim) {
  _sortedActions.insert(
      std::ranges::upper_bound(_sortedActions, order, {}, &decltype(_sortedActions)::value_type::first),
      {order, std::move(claim)});
}
void LevelWonClaimSortService::OnLevelWonOperationsEnded() {
  for (const auto& [order, claim] : std::exchange(_sortedActions, {})) Guarded("claim of a won level", claim);
}
}  // namespace game
