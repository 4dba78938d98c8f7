#pragma once
#include <cstdint>
#include <initializer_list>
#include <string_view>

namespace engine {
// Each scene object is on a named layer. Cameras draw, and casts find, the layers that they are told. There are 32
// layers at most. A name gets its number when it is first used; number 0 is "Default".
int LayerNumber(std::string_view name);

using LayerMask = uint32_t;
constexpr LayerMask AllLayers = ~LayerMask(0);
LayerMask Layers(std::initializer_list<std::string_view> names);
}  // namespace engine
