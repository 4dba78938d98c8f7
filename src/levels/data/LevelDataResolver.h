#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "levels/data/LevelMessages.h"

namespace game {
struct LevelPair;

// Turns a level as it was designed into the one that this player gets now.
class LevelDataResolver {
 public:
  // No value, with an error in the log, if items are missing. Draws from the generator of the level.
  static std::optional<LevelPair> ResolveLevelData(const LevelPair& level, int levelIndex);
  // Marks in the name what has changed a level: "12_3_name" becomes "12_3W_name". Other names stay as they are.
  static std::string AddModifiedKeywordToLevelName(std::string name, std::string_view letters);
};
}  // namespace game
