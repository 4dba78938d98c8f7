#pragma once
#include <filesystem>
#include <string_view>

#include "levels/data/LevelDataParserUtil.h"

// Writes the rescue levels of a sheet: the level's name, its number, its layout, the seconds, its danger, its seed, the
// pictures behind and in the board, the things of the pile and those that are thrown in ("Duck:9 Cup:9"), and the rocks
// with weight and scale ("1:3:0.9"). If a level cannot be played, throws an error that names it.
void MakeRescueLevels(std::string_view sheet, const game::LevelDataParserUtil::ItemNameLookup& lookup,
                      const std::filesystem::path& folder);
