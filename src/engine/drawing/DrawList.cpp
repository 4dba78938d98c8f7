#include "engine/drawing/DrawList.h"

#include <vector>

namespace engine {
std::span<const uint16_t> IndicesOfQuads(size_t corners) {
  static const std::vector<uint16_t> all = [] {
    std::vector<uint16_t> indices;
    for (size_t first = 0; first < MostCorners; first += 4)
      for (const uint16_t index : QuadIndices) indices.push_back(uint16_t(first + index));
    return indices;
  }();
  return std::span(all).first(corners / 4 * std::size(QuadIndices));
}
}  // namespace engine
