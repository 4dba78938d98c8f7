/*
 * Names the rarities of cards; CardViewBase uses their values to index its frames, so their order
 * matters.
 */
#pragma once
#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
enum class CardRarity { Common, Golden };
}

template <>
struct engine::EnumNames<game::CardRarity> {
  static constexpr const char* Names[] = {"Common", "Golden"};
};
