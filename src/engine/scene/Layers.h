#pragma once
#include <cstdint>
#include <initializer_list>
#include <string_view>

namespace engine {
// Objects stand on named layers, 32 at most, by which cameras and casts choose them. A name gets its number when it is
// first asked for; 0 is "Default".
int LayerNumber(std::string_view name);

using LayerMask = uint32_t;
constexpr LayerMask AllLayers = ~LayerMask(0);
LayerMask Layers(std::initializer_list<std::string_view> names);
}  // namespace engine
