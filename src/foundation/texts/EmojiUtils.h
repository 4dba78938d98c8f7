#pragma once
#include <string>
#include <string_view>

namespace game {
// The game draws emoji as characters of its own, from the private area of Unicode. content/Fonts/EmojiUnicodeLib.txt
// names them, one a line, by the code points that players type: "1f600:57344".
class EmojiUtils {
 public:
  // Reads the table, which otherwise happens when it is first needed.
  static void LoadEmojiLib();
  static bool IsEmoji(std::string_view text);
  // The text with every emoji as the game draws it.
  static std::string ParseEmojis(std::string_view text);
};
}  // namespace game
