#pragma once
#include <string>
#include <string_view>

namespace game {
// A name or message may be made of characters that nobody sees; it then counts as empty.
class InvisibleCharacterUtils {
 public:
  // How many UTF-16 units are left without them and without white space at both ends. Limits of the server count so.
  static int GetVisibleLength(std::string_view text);
  // What only looks blank becomes a space.
  static std::string RemoveInvisibleCharacters(std::string_view text);
  static bool IsWhiteSpace(char32_t character);
};
}  // namespace game
