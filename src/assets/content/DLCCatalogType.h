#pragma once
#include <string_view>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// The catalogues of downloadable content: things for levels, what events and other features bring, and rescue levels.
enum class DLCCatalogType { None, ItemPack, Feature, Rescue };
}  // namespace game

template <>
struct engine::EnumNames<game::DLCCatalogType> {
  static constexpr std::string_view Names[] = {"None", "ItemPack", "Feature", "Rescue"};
};
