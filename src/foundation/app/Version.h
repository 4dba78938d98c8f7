#pragma once
#include <compare>
#include <optional>
#include <string>
#include <string_view>

namespace game {
// Two to four numbers, as "1.60.3". A missing number is -1, so 1.60 comes before 1.60.0.
struct Version {
  int Major = 0, Minor = 0, Build = -1, Revision = -1;

  // Nothing if the text is no version.
  static std::optional<Version> Parse(std::string_view text);
  std::string ToString() const;
  auto operator<=>(const Version&) const = default;
};
}  // namespace game
