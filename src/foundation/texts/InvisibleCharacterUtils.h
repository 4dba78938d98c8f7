#pragma once
#include <string>
#include <string_view>

namespace game {
// A name or message may be made of characters that nobody sees; it then counts as empty.
class InvisibleCharacterUtils {
 public:
  // How many UTF-16 units are left without invisible characters and without white space at both ends. The server's
  // limits count in this way.
  static int GetVisibleLength(std::string_view text);
  // Characters that only look blank become spaces.
  static std::string RemoveInvisibleCharacters(std::string_view text);
  static bool IsWhiteSpace(char32_t character);
};
}  // namespace game
