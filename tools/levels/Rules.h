#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "levels/data/ItemTypeParserUtil.h"
#include "levels/data/LevelSheet.h"

namespace game {
// These levels also stand in for others whose things a player has not downloaded. Earlier ones would be too easy.
constexpr int FirstStandIn = 61, LastStandIn = 200;

// Groups of earlier levels do not pick the things of a pack, so that a new pack leaves these levels as they are.
void LeaveOutLaterPacks(LevelSheet& sheet, const ItemTypeTable& items);

// Checks what the rest of the game expects of the levels that we ship, beyond the file format. Returns a line for each
// fault.
std::vector<std::string> FindBrokenRules(const LevelSheet& sheet, const ItemTypeTable& items,
                                         const std::filesystem::path& meshes);
}  // namespace game
