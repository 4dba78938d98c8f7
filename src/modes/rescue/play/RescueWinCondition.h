#pragma once
#include <memory>

#include "levels/data/LevelMessages.h"
#include "modes/rescue/layout/RescueLayout.h"

namespace game {
// What frees the captive. Each try at a level has a new one, which counts from the beginning.
class IRescueLevelWinCondition {
 public:
  virtual ~IRescueLevelWinCondition() = default;
  virtual bool IsSatisfied() const = 0;
};

// For a pile that is already built.
struct RescueLevelWinConditionFactory {
  static std::unique_ptr<IRescueLevelWinCondition> Create(const RescueLevelLayoutData& layout,
                                                          const RescueLevelData& level);
};
}  // namespace game
