#pragma once
#include <vector>

#include "engine/core/Ref.h"
#include "foundation/scopes/Service.h"

namespace game {
class MatchItem;

// Strikes the targets of a super ball with one bolt each, which jump to and fro over the board.
class SuperBallThunderGeneratorService final
    : public Service<SuperBallThunderGeneratorService, ServiceScopeType::GameplayScope> {
 public:
  void CreateThunders(std::vector<Ref<MatchItem>> targets);

  // The order in which to strike things at these places on the x axis: each as far from the last one as it can be, and
  // no neighbour of the last few.
  static std::vector<size_t> SortByXDistance(const std::vector<float>& places);

 private:
  static std::vector<Ref<MatchItem>> InOrder(std::vector<Ref<MatchItem>> targets);
  static Routine Strike(std::vector<Ref<MatchItem>> targets);
};
}  // namespace game
