#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "player/ControllerInjectorBase.h"

namespace game {
// The order of the claims, in which their packs are opened, too.
enum class LevelWonClaimSortOrder { HomeCrate = 1, Marathon = 2 };

// Runs the claims of a won level. Features register them when they hear of it, and they run when all have heard.
class LevelWonClaimSortService final
    : public ControllerInjectorBase<LevelWonClaimSortService, ServiceScopeType::ApplicationScope,
                                    ListenerPlace::LevelWonClaims> {
 public:
  void RegisterClaimOperation(LevelWonClaimSortOrder order, std::function<void()> claim);
  void OnLevelWon(int) override { OnLevelWonOperationsEnded(); }
  void OnRescueLevelWon() override { OnLevelWonOperationsEnded(); }

 private:
  void OnLevelWonOperationsEnded();
  std::vector<std::pair<LevelWonClaimSortOrder, std::function<void()>>> _sortedActions;
};
}  // namespace game
