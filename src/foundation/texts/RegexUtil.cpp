/*
 * Tidies typed text by plain passes over its code points. TrimTags first evens out white space and
 * apostrophes, then cuts out tags and comments, and last trims the front.
 * TrimUnavailableCharacters is independent of it and filters each character by a fixed list.
 */
#include "foundation/texts/RegexUtil.h"

#include "engine/core/Unicode.h"
#include "foundation/Namespace.h"
#include "foundation/texts/InvisibleCharacterUtils.h"

namespace game {
namespace {
constexpr std::u32string_view AvailableCharacters =
    U" !$%&'()+,-./0123456789:;=?\\_`~¡₩₽"
    U"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz"
    U"ÀÁÂÃÄÇÈÉÊËÌÍÎÏÑÒÓÔÕÖÙÚÛÜßàáâãäçèéêëìíîïñòóôõöùúûüÿčĞğİıŒœŞşŸ";

// The length of the tag or comment with which the text begins, or 0.
size_t TagLength(std::u32string_view text) {
  // A comment must close before any line break; otherwise it stays as ordinary text.
  if (text.starts_with(U"<!--")) {
    const size_t end = text.find(U"-->", 4);
    return end != text.npos && text.substr(0, end).find(U'\n') == text.npos ? end + 3 : 0;
  }
  const size_t name = text.starts_with(U"</") ? 2 : 1;
  // A small Latin letter must follow "<" or "</", so "<3" and "<B>" are no tags.
  if (!text.starts_with(U'<') || text.size() <= name || text[name] < U'a' || text[name] > U'z') return 0;
  const size_t end = text.find_first_of(U"<>", name);
  // Another "<" before the closing ">" means that this one opens no tag. For "<b>" the end is at 2
  // and the length 3.
  return end != text.npos && text[end] == U'>' ? end + 1 : 0;
}
}  // namespace

std::string RegexUtil::TrimTags(std::string_view text) {
  const auto isSpace = InvisibleCharacterUtils::IsWhiteSpace;
  std::u32string tidy;
  const std::u32string typed = ToCharacters(text);
  for (size_t i = 0; i < typed.size(); ++i) {
    // A single white space character stays what it is, even a line break; two or more in a row
    // become one space.
    const bool isLong = isSpace(typed[i]) && i + 1 < typed.size() && isSpace(typed[i + 1]);
    if (isLong)
      while (i + 1 < typed.size() && isSpace(typed[i + 1])) ++i;
    tidy += isLong ? U' ' : typed[i] == U'‘' || typed[i] == U'’' ? U'\'' : typed[i];
  }
  std::u32string bare;
  for (size_t i = 0; i < tidy.size();)
    if (const size_t tag = TagLength(std::u32string_view(tidy).substr(i)))
      i += tag;
    else
      bare += tidy[i++];
  // Trimmed after the tags are gone, because a space may stand behind a leading one: "<b> hi"
  // becomes "hi".
  size_t start = 0;
  while (start < bare.size() && isSpace(bare[start])) ++start;
  return ToText(bare.substr(start));
}

std::string RegexUtil::TrimUnavailableCharacters(std::string_view text) {
  std::u32string characters = ToCharacters(text);
  std::erase_if(characters, [](char32_t c) { return AvailableCharacters.find(c) == AvailableCharacters.npos; });
  return ToText(characters);
}
}  // namespace game
