#pragma once
#include <string>
#include <string_view>

namespace game {
// Tidies what players type. Uses plain searches, because std::regex may exhaust the stack on a long text.
class RegexUtil {
 public:
  // Straight apostrophes, single spaces, no tags or comments, and none of the white space in front.
  static std::string TrimTags(std::string_view text);
  // Leaves only what can stand in names.
  static std::string TrimUnavailableCharacters(std::string_view text);
};
}  // namespace game
