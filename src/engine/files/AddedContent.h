#pragma once
#include <filesystem>
#include <vector>

#include "engine/core/Single.h"

namespace engine {
// Folders of content that come and go while the game runs. Resources looks into them after what is shipped, so that
// they never take the place of anything.
struct AddedContent : Single<AddedContent> {
  std::vector<std::filesystem::path> Folders;
};
}  // namespace engine
