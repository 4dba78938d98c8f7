#pragma once
#include <vector>

#include "foundation/Namespace.h"

namespace game {
class ServerJson;
enum class LevelModifierReason;

// By how much the next levels get easier. Each list has one entry for each level; levels beyond its end are not changed
// by it.
struct LevelEase {
  std::vector<int> LevelExtraDurations{};  // seconds
  std::vector<float> LevelExtraDurationsRatio{}, DecreaseItemRatio{};

  static LevelEase FromJson(const ServerJson& document);
  // Asks for the changes, from that level on.
  void Consume(int firstLevel, LevelModifierReason reason) const;
};
}  // namespace game
