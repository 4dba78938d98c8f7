#pragma once
#include <compare>
#include <optional>
#include <string>
#include <string_view>

namespace game {
// Two to four numbers, as "1.60.3". One that is not there sorts below 0: 1.60 comes before 1.60.0.
struct Version {
  int Major = 0, Minor = 0, Build = -1, Revision = -1;

  // Nothing where the text is no version.
  static std::optional<Version> Parse(std::string_view text);
  std::string ToString() const;
  auto operator<=>(const Version&) const = default;
};
}  // namespace game
