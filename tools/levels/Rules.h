#pragma once
#include <string>
#include <vector>

#include "levels/data/ItemTypeParserUtil.h"
#include "levels/data/LevelSheet.h"

namespace game {
// What the rest of the game expects of the levels that we ship, beyond what the file format asks for. Answers with a
// line for each thing that is wrong.
std::vector<std::string> FindBrokenRules(const LevelSheet& sheet, const ItemTypeTable& items);
}  // namespace game
