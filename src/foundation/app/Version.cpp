/*
 * Turns dotted version texts into numbers and back.
 */
#include "foundation/app/Version.h"

#include <fmt/format.h>

#include <charconv>

namespace game {
std::optional<Version> Version::Parse(std::string_view text) {
  Version version;
  int* const parts[] = {&version.Major, &version.Minor, &version.Build, &version.Revision};
  for (size_t part = 0;; ++part) {
    // The digit test comes before from_chars, which would accept a minus sign. It also refuses
    // "1.60.", whose text is empty after the last dot, and part 4 stops a fifth number before it
    // runs past the array.
    if (part == 4 || text.empty() || text[0] < '0' || text[0] > '9') return {};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), *parts[part]);
    if (error != std::errc()) return {};
    text.remove_prefix(size_t(end - text.data()));
    // A single number such as "1" ends at part 0 and is refused.
    if (text.empty()) return part > 0 ? std::optional(version) : std::nullopt;
    if (text[0] != '.') return {};
    text.remove_prefix(1);
  }
}

std::string Version::ToString() const {
  std::string text = fmt::format("{}.{}", Major, Minor);
  for (const int part : {Build, Revision})
    if (part >= 0) text += fmt::format(".{}", part);
  return text;
}
}  // namespace game
