#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "levels/data/ItemTypeParserUtil.h"
#include "levels/data/LevelSheet.h"

namespace game {
// These levels also stand in for others whose things a player has not downloaded. Earlier ones would be too easy.
constexpr int FirstStandIn = 61, LastStandIn = 200;

// What the rest of the game expects of the levels that we ship, beyond what the file format asks for. Answers with a
// line for each thing that is wrong.
std::vector<std::string> FindBrokenRules(const LevelSheet& sheet, const ItemTypeTable& items,
                                         const std::filesystem::path& meshes);
}  // namespace game
