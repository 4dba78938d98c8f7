#pragma once
#include <charconv>
#include <concepts>
#include <optional>
#include <ranges>
#include <set>
#include <string>
#include <string_view>

#include "foundation/helpers/EnumName.h"

// How values are written in log lines, reports and stored texts. Others read these texts, so not a blank may change:
//   TextOf(true) = True    TextOf({1, 2}) = [1, 2]
//   TextOf(map) = {1: one}    ToJsonString(map) = {"1": "one"}
namespace game {
// The shortest digits that give the same number again; very large and small ones as 1E+20.
std::string TextOf(float value);
std::string TextOf(double value);

namespace textforms {
template <class T>
concept Text = std::convertible_to<const T&, std::string_view>;
template <class T>
concept Map = requires { typename T::mapped_type; };
template <class T>
concept Nullable = requires(const T& value) {
  bool(value);
  *value;
};
std::string InQuotes(std::string_view text);
// The elements in their form, with ", " between them.
template <class Range, class Form>
std::string Join(char open, const Range& range, char close, Form form) {
  std::string text(1, open);
  for (const auto& element : range) {
    if (text.size() > 1) text += ", ";
    text += form(element);
  }
  return text + close;
}
}  // namespace textforms

template <class T>
std::string TextOf(const T& value) {
  using namespace textforms;
  if constexpr (std::same_as<T, bool>)
    return value ? "True" : "False";
  else if constexpr (std::same_as<T, char>)
    return std::string(1, value);
  else if constexpr (Text<T>)
    return std::string(std::string_view(value));
  else if constexpr (std::integral<T>)
    return fmt::to_string(value);
  else if constexpr (std::is_enum_v<T>)
    return EnumText(value);
  else if constexpr (Nullable<T>)
    return value ? TextOf(*value) : std::string();
  else if constexpr (Map<T>)
    return Join('{', value, '}', [](const auto& pair) { return TextOf(pair.first) + ": " + TextOf(pair.second); });
  else if constexpr (std::ranges::range<T>)
    return Join('[', value, ']', [](const auto& element) { return TextOf(element); });
  else
    return value.ToString();
}

template <class T>
std::string ToJsonString(const T& value) {
  using namespace textforms;
  if constexpr (std::same_as<T, bool>)
    return value ? "true" : "false";
  else if constexpr (std::same_as<T, char> || Text<T>)
    return InQuotes(TextOf(value));
  else if constexpr (Nullable<T>)
    return value ? ToJsonString(*value) : "null";
  else if constexpr (Map<T>)
    return Join('{', value, '}',
                [](const auto& pair) { return InQuotes(TextOf(pair.first)) + ": " + ToJsonString(pair.second); });
  else if constexpr (std::ranges::range<T>)
    return Join('[', value, ']', [](const auto& element) { return ToJsonString(element); });
  else
    return TextOf(value);
}

// The number in a text, which may have blanks around it; nothing if there is anything else. T is int, int64_t or
// double.
template <class T>
std::optional<T> ParseNumber(std::string_view text);
inline std::optional<int> ParseInt(std::string_view text) {
  return ParseNumber<int>(text);
}
int ParseSafe(std::string_view text, int otherwise);
// "True" and "false", in any mix of capitals and with blanks around them.
std::optional<bool> ParseBool(std::string_view text);
// Reads what TextOf writes of a set of whole numbers. Fails if the text holds anything else.
std::set<int> ToHashSet(std::string_view text);
}  // namespace game
