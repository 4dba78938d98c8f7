#pragma once
#include <fmt/format.h>

#include <array>
#include <initializer_list>
#include <iterator>
#include <string>
#include <string_view>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// For the EnumNames of an enumeration with gaps: SparseNames<22>({{0, "Generic"}, {21, "Collection"}}).
template <size_t Count>
constexpr std::array<std::string_view, Count> SparseNames(
    std::initializer_list<std::pair<size_t, std::string_view>> known) {
  std::array<std::string_view, Count> names{};
  for (const auto& [value, name] : known) names.at(value) = name;
  return names;
}

// The name of an enumerator that lists its names in EnumNames; empty for a number outside the list.
template <class E>
constexpr std::string_view EnumName(E value) {
  const auto& names = EnumNames<E>::Names;
  return size_t(value) < std::size(names) ? std::string_view(names[size_t(value)]) : std::string_view();
}
// Like EnumName, but a value without a name is written as its number.
template <class E>
std::string EnumText(E value) {
  const std::string_view name = EnumName(value);
  return name.empty() ? fmt::to_string(int(value)) : std::string(name);
}
}  // namespace game
