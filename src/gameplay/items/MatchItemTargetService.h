#pragma once
#include <vector>

#include "engine/core/Ref.h"
#include "foundation/scopes/Service.h"

namespace game {
class MatchItem;

// Picks three of a type for boosters that destroy whole matches. What it has picked nobody else picks.
class MatchItemTargetService final : public Service<MatchItemTargetService, ServiceScopeType::GameplayScope> {
 public:
  using Items = std::vector<MatchItem*>;

  void Initialize();
  // Three for each match that could be found.
  Items GetMatchTargets(int matchCount);
  // These vanish as well, though the service has not picked them.
  void Doom(const Items& items);
  // How many of the picked ones are still on their way out, and count as goals until they have gone.
  int CountDoomedGoalItems(int itemType) const;

 private:
  Items PrepareAndGetSingleMatchTargets();
  static Items TryGetMatchInsideBoard(bool isGoal);
  static Items TryGetMatchInsideAndOutsideBoard(bool isGoal);

  std::vector<int> _rules;  // by their numbers, in the order in which they are tried
  std::vector<Ref<MatchItem>> _picked;
};
}  // namespace game
