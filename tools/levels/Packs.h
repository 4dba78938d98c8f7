#pragma once
#include <algorithm>
#include <array>
#include <string_view>

#include "levels/data/ItemTypeParserUtil.h"

namespace game {
struct Pack {
  std::string_view Tag;
  int FirstLevel;  // as in content/PackData; the build compares them
};
constexpr std::array Packs = {Pack{"seaside", 201}, Pack{"garden", 461}, Pack{"adventure", 721}};

// A pack announces eight of its things. The others wait, so that something new comes every fifty levels.
struct LateThing {
  std::string_view Name;
  int FirstLevel;
};
constexpr std::array LateThings = {
    LateThing{"Pineapple", 261},  LateThing{"Seashell", 311},    LateThing{"ShipWheel", 361},
    LateThing{"Sunglasses", 411}, LateThing{"Corn", 521},        LateThing{"Birdhouse", 571},
    LateThing{"Acorn", 621},      LateThing{"Wheelbarrow", 671}, LateThing{"Telescope", 781},
    LateThing{"Headphones", 831}, LateThing{"Phone", 881},       LateThing{"Lantern", 931},
};

// The first level whose heap may hold the item.
inline int FirstLevelOf(const ItemCsvData& item) {
  if (const auto late = std::ranges::find(LateThings, item.ItemName, &LateThing::Name); late != LateThings.end())
    return late->FirstLevel;
  const auto pack = std::ranges::find(Packs, item.Tags.empty() ? "" : item.Tags[0], &Pack::Tag);
  return pack == Packs.end() ? 1 : pack->FirstLevel;
}
}  // namespace game
