#pragma once
#include <vector>

#include "engine/core/Ref.h"
#include "foundation/scopes/Service.h"

namespace game {
class MatchItem;

// Picks three items of a type for boosters that destroy whole matches. An item is never picked twice.
class MatchItemTargetService final : public Service<MatchItemTargetService, ServiceScopeType::GameplayScope> {
 public:
  using Items = std::vector<MatchItem*>;

  void Initialize();
  // Three for each match that could be found.
  Items GetMatchTargets(int matchCount);
  // Marks items that were chosen elsewhere as about to vanish, like those that this service picks.
  void Doom(const Items& items);
  // How many picked items of this type have not vanished yet and still count as to be collected.
  int CountDoomedGoalItems(int itemType) const;

 private:
  Items PrepareAndGetSingleMatchTargets();
  static Items TryGetMatchInsideBoard(bool isGoal);
  static Items TryGetMatchInsideAndOutsideBoard(bool isGoal);

  std::vector<int> _rules;  // by their numbers, in the order in which they are tried
  std::vector<Ref<MatchItem>> _picked;
};
}  // namespace game
