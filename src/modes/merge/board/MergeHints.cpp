// Which pairs a hint shows, while the player looks at the board and does nothing.
#include <algorithm>
#include <climits>

#include "foundation/logging/LogManager.h"
#include "modes/merge/board/MergeBoard.h"

namespace game {
namespace {
using Places = std::vector<glm::ivec2>;
using Pairs = std::vector<MergeBoard::Pair>;

void AddPairs(Pairs& pairs, const Places& onto, glm::ivec2 cell) {
  for (const glm::ivec2 twin : onto)
    if (twin != cell && std::ranges::find(pairs, MergeBoard::Pair(twin, cell)) == pairs.end())
      pairs.emplace_back(twin, cell);
}
}  // namespace

// Returns the first of these groups that has any pairs: those whose merge opens a closed box beside it, those that open
// a half-open one, the lowest chests or energy, and the lowest of all other items.
std::vector<MergeBoard::Pair> MergeBoard::Hints() const {
  const auto openTwins = [this](int itemId) {
    return Find([&](const Item& item) { return item.Id == itemId && item.Box == BoxStage::Open && CanGrow(item); });
  };
  const auto inBox = [this](BoxStage box) { return Find([box](const Item& item) { return item.Box == box; }); };
  const auto found = [](const char* where, Pairs pairs) {
    LogManager::LogInfo(LogTag::Merge, "Merge hint found {0}.", where);
    return pairs;
  };

  Pairs pairs;
  bool isHalfOpenFound = false;
  for (const glm::ivec2 closed : inBox(BoxStage::Closed))
    for (const glm::ivec2 step : {glm::ivec2(-1, 0), {1, 0}, {0, -1}, {0, 1}}) {
      const Item* item = At(closed + step);
      if (!item || item->Box == BoxStage::Closed || (item->Box == BoxStage::Open && isHalfOpenFound)) continue;
      const Places twins = openTwins(item->Id);
      AddPairs(pairs, twins, closed + step);
      isHalfOpenFound |= item->Box == BoxStage::HalfOpen && !twins.empty();
    }
  if (!pairs.empty()) return found("near covered boxes", std::move(pairs));

  for (const glm::ivec2 halfOpen : inBox(BoxStage::HalfOpen)) {
    AddPairs(pairs, openTwins(At(halfOpen)->Id), halfOpen);
    if (!pairs.empty()) return found("for half-open boxes", std::move(pairs));
  }

  for (const bool isMain : {false, true}) {
    Places best;
    int lowest = INT_MAX;
    for (const glm::ivec2 cell : Find([&](const Item& item) { return IsMain(item) == isMain; })) {
      const int level = MergeEventUtils::GetItemLevel(At(cell)->Id);
      const Places twins = openTwins(At(cell)->Id);
      if (At(cell)->Box != BoxStage::Open || level >= lowest || twins.size() < 2) continue;
      best = twins;
      lowest = level;
    }
    for (size_t one = 0; one < best.size(); ++one)
      for (size_t other = one + 1; other < best.size(); ++other) pairs.emplace_back(best[one], best[other]);
    if (!pairs.empty()) return found(isMain ? "for lowest level pair" : "for lowest level rewarded pair", pairs);
  }
  LogManager::LogInfo(LogTag::Merge, "No valid hint.");
  return pairs;
}
}  // namespace game
