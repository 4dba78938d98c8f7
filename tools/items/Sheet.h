#pragma once
#include <filesystem>
#include <vector>

#include "Model.h"

// Pictures to judge the things by. Both tell whether the file could be written.
// Every thing from three sides, with its number and name.
bool DrawSheet(const std::vector<Item>& items, const std::filesystem::path& file);
// A box full of them, as they fall, seen from above as in a level.
bool DrawHeap(const std::vector<Item>& items, const std::filesystem::path& file);
