/*
 * Sorts characters by tables of code point ranges into white space, blank-looking, invisible and
 * visible ones. Cleaning a text turns the first two kinds into plain spaces and drops the third.
 * The visible length is measured on the cleaned text, so both methods agree on what can be seen.
 */
#include "foundation/texts/InvisibleCharacterUtils.h"

#include <algorithm>

#include "engine/core/Unicode.h"
#include "foundation/Namespace.h"

namespace game {
namespace {
// Both ends belong to the range; a single character has the same value twice.
struct Range {
  char32_t First, Last;
};
template <size_t N>
bool IsIn(const Range (&ranges)[N], char32_t c) {
  return std::ranges::any_of(ranges, [c](const Range& range) { return c >= range.First && c <= range.Last; });
}

constexpr Range WhiteSpace[] = {{0x9, 0xD},       {0x20, 0x20},     {0x85, 0x85},     {0xA0, 0xA0},
                                {0x1680, 0x1680}, {0x2000, 0x200A}, {0x2028, 0x2029}, {0x202F, 0x202F},
                                {0x205F, 0x205F}, {0x3000, 0x3000}};
// These are no white space to Unicode, but are drawn as nothing or as an empty cell.
constexpr Range Blank[] = {{0x115F, 0x1160}, {0x2800, 0x2800}, {0x3164, 0x3164}, {0xFFA0, 0xFFA0}};
// Controls, formatting characters, variation selectors, and what Unicode asks to ignore.
constexpr Range Invisible[] = {{0x0, 0x1F},        {0x7F, 0x9F},       {0xAD, 0xAD},       {0x34F, 0x34F},
                               {0x600, 0x605},     {0x61C, 0x61C},     {0x6DD, 0x6DD},     {0x70F, 0x70F},
                               {0x890, 0x891},     {0x8E2, 0x8E2},     {0x17B4, 0x17B5},   {0x180B, 0x180F},
                               {0x200B, 0x200F},   {0x202A, 0x202E},   {0x2060, 0x206F},   {0xFE00, 0xFE0F},
                               {0xFEFF, 0xFEFF},   {0xFFF0, 0xFFFB},   {0x110BD, 0x110BD}, {0x110CD, 0x110CD},
                               {0x13430, 0x1343F}, {0x1BCA0, 0x1BCA3}, {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};
}  // namespace

bool InvisibleCharacterUtils::IsWhiteSpace(char32_t character) {
  return IsIn(WhiteSpace, character);
}

// White space must be tested first, because tabs, line breaks and U+0085 also lie in the ranges of
// Invisible. They would otherwise vanish and join the words around them.
std::string InvisibleCharacterUtils::RemoveInvisibleCharacters(std::string_view text) {
  std::u32string visible;
  for (const char32_t c : ToCharacters(text))
    if (IsWhiteSpace(c) || IsIn(Blank, c))
      visible += U' ';
    else if (!IsIn(Invisible, c))
      visible += c;
  return ToText(visible);
}

// After the cleaning U' ' is the one kind of blank left, so trimming looks for nothing else. A
// tab, "a", an emoji above 0xFFFF and a space count as 1 + 2 = 3. Spaces between visible
// characters count too.
int InvisibleCharacterUtils::GetVisibleLength(std::string_view text) {
  const std::u32string visible = ToCharacters(RemoveInvisibleCharacters(text));
  const size_t first = visible.find_first_not_of(U' ');
  if (first == visible.npos) return 0;
  int length = 0;
  for (size_t i = first; i <= visible.find_last_not_of(U' '); ++i) length += visible[i] > 0xFFFF ? 2 : 1;
  return length;
}
}  // namespace game
