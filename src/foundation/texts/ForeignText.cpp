/*
 * Copies a text character by character, turning controls into spaces, until the limit of UTF-16
 * units is reached.
 */
#include "foundation/texts/ForeignText.h"

#include "engine/core/Unicode.h"

namespace game {
std::string ForeignText::Shown(std::string_view text, size_t most) {
  std::u32string shown;
  size_t units = 0;
  while (!text.empty()) {
    char32_t character = engine::TakeCharacter(text);
    const bool isControl = character < U' ' || (character >= 0x7F && character < 0xA0) ||
                           (character >= 0x2028 && character <= 0x202E) || (character >= 0x2066 && character <= 0x2069);
    if (isControl) character = U' ';  // line breaks, and signs that turn the direction of what follows
    units += character > 0xFFFF ? 2 : 1;
    // Checked before the character is added, so a pair of units is never cut in half: with 14 of
    // 15 units used, an emoji of two ends the text.
    if (units > most) break;
    shown += character;
  }
  return engine::ToText(shown);
}
}  // namespace game
