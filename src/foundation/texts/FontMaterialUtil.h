#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/drawing/Material.h"
#include "foundation/Namespace.h"

namespace game {
// The looks of texts by name. Each stands in content/Fonts/ or is made there, and has a twin for texts that show only
// inside a mask: AguBlack_Green and AguBlack_Masked_Green.
class FontMaterialUtil {
 public:
  // Logs an error and returns the usual look when there is none of that name. An empty name means the usual look as
  // well.
  static std::shared_ptr<Material> Get(const std::string& name, bool toMasked);
  static std::shared_ptr<Material> GetFallback(bool toMasked);
  // The names under which the wanted twin may stand, best first.
  static std::vector<std::string> BuildCandidates(const std::string& name, bool toMasked);
};
}  // namespace game
