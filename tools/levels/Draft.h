#pragma once
#include <string>

#include "levels/data/ItemTypeParserUtil.h"

namespace game {
// Drafts the levels from 1 to `count` and answers with the whole sheet. The same items give the same sheet.
std::string DraftLevels(const ItemTypeTable& items, int count);
}  // namespace game
