#include "engine/core/Unicode.h"

namespace engine {
constexpr char32_t Unreadable = 0xfffd;

char32_t TakeCharacter(std::string_view& text) {
  const unsigned char first = text.front();
  text.remove_prefix(1);
  if (first < 0x80) return first;
  const int more = first >= 0xf0 && first < 0xf5 ? 3 : first >= 0xe0 ? 2 : 1;
  if (first < 0xc2 || first >= 0xf5) return Unreadable;
  char32_t character = first & (0x3f >> more);
  for (int i = 0; i < more; ++i) {
    if (text.empty() || (text.front() & 0xc0) != 0x80) return Unreadable;
    character = character << 6 | (text.front() & 0x3f);
    text.remove_prefix(1);
  }
  // Refuses characters that are written with more bytes than needed, halves of a surrogate pair, and too large numbers.
  constexpr char32_t Least[] = {0, 0x80, 0x800, 0x10000};
  const bool isHalf = character >= 0xd800 && character < 0xe000;
  return character < Least[more] || isHalf || character > 0x10ffff ? Unreadable : character;
}

std::u32string ToCharacters(std::string_view text) {
  std::u32string characters;
  characters.reserve(text.size());
  while (!text.empty()) characters += TakeCharacter(text);
  return characters;
}

std::string ToText(std::u32string_view characters) {
  std::string text;
  text.reserve(characters.size());
  for (const char32_t c : characters) {
    const int more = c < 0x80 ? 0 : c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    constexpr int Marks[] = {0, 0xc0, 0xe0, 0xf0};
    text += char(Marks[more] | int(c >> (6 * more)));
    for (int i = more - 1; i >= 0; --i) text += char(0x80 | (c >> (6 * i) & 0x3f));
  }
  return text;
}
}  // namespace engine
