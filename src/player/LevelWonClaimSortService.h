#pragma once
#include <functional>
#include <utility>
#include <vector>

#include "player/ControllerInjectorBase.h"

namespace game {
// Whose packs are opened before whose.
enum class LevelWonClaimSortOrder { HomeCrate = 1, Marathon = 2 };

// Claims of a won level, which features register while they hear of it. They run in their order when all have heard.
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
