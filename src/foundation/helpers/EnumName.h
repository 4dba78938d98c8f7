#pragma once
#include <fmt/format.h>

#include <iterator>
#include <string>
#include <string_view>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// The name of an enumerator that lists its names in EnumNames; empty for a number outside the list.
template <class E>
constexpr std::string_view EnumName(E value) {
  const auto& names = EnumNames<E>::Names;
  return size_t(value) < std::size(names) ? std::string_view(names[size_t(value)]) : std::string_view();
}
// The same for texts: a number without a name stands as itself.
template <class E>
std::string EnumText(E value) {
  const std::string_view name = EnumName(value);
  return name.empty() ? fmt::to_string(int(value)) : std::string(name);
}
}  // namespace game
