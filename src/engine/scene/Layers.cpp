/*
 * Numbers layers by their place in a list of names that only grows, and combines such numbers into
 * bit masks.
 */
#include "engine/scene/Layers.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/core/Log.h"

namespace engine {
int LayerNumber(std::string_view name) {
  static std::vector<std::string> names{"Default"};
  const auto known = std::find(names.begin(), names.end(), name);
  if (known != names.end()) return int(known - names.begin());
  Assert(names.size() < 32, "more than 32 layers");
  names.emplace_back(name);
  return int(names.size()) - 1;
}
LayerMask Layers(std::initializer_list<std::string_view> names) {
  LayerMask mask = 0;
  // Numbers 0 and 3 give the mask 9. The limit of 32 names keeps the shift within its 32 bits.
  for (const auto name : names) mask |= LayerMask(1) << LayerNumber(name);
  return mask;
}
}  // namespace engine
