#pragma once
#include <string_view>

#include "engine/scene/Fields.h"

namespace engine {
// What is flat is drawn from the first of these layers to the last.
enum class SortingLayer { Default, Background, Gameplay, UI, Dialog, Tutorial, Loading };
template <>
struct EnumNames<SortingLayer> {
  static constexpr std::string_view Names[] = {"Default", "Background", "Gameplay", "UI",
                                               "Dialog",  "Tutorial",   "Loading"};
};

// Orders within a layer may be negative and stay below this.
constexpr int OrdersPerLayer = 65536;
// One number for a place in the order of drawing: higher ones are drawn later.
constexpr int RenderOrder(SortingLayer layer, int order) {
  return int(layer) * OrdersPerLayer + order;
}
}  // namespace engine
