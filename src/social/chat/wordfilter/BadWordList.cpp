/*
 * Checks a text against the lists of one language in two ways. Single words are compared with
 * `_justWord`, loosely or exactly; then the text without its blanks is searched for
 * `_wholeSentence` and the patterns. A hit in any of them is overruled by an entry of
 * `_whitelist`.
 */
#include "social/chat/wordfilter/BadWordList.h"

#include <re2/re2.h>

#include <algorithm>

#include "engine/core/Unicode.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
// What players write in place of a letter. Punctuation is missing here, because it was removed before.
std::u32string_view LookAlikes(char32_t letter) {
  switch (letter) {
    case 'b':
      return U"3l";
    case 'c':
      return U"k";
    case 'e':
      return U"3";
    case 'g':
      return U"6";
    case 'i':
      return U"l1";
    case 'k':
      return U"cq";
    case 'l':
      return U"1";
    case 'o':
      return U"0";
    case 's':
      return U"5";
    case 't':
      return U"7";
    case 'u':
    case 'w':
      return U"v";
    case 'v':
      return U"u";
    case 'z':
      return U"2";
    default:
      return {};
  }
}
bool BeginsLike(std::u32string_view text, std::u32string_view word) {
  for (const char32_t letter : word) {
    // An f in the listed word also accepts "ph": "phan" matches "fan", with two characters used up
    // for one letter.
    if (letter == U'f' && text.starts_with(U"ph")) {
      text.remove_prefix(2);
      continue;
    }
    if (text.empty()) return false;
    // Look-alikes work in one direction: a listed w accepts a written v, but a listed v does not
    // accept w.
    if (text.front() != letter && LookAlikes(letter).find(text.front()) == std::u32string_view::npos) return false;
    text.remove_prefix(1);
  }
  return true;
}

std::vector<std::u32string> Words(const ServerJson& list) {
  std::vector<std::u32string> words;
  for (const ServerJson& word : list.Elements()) words.push_back(ToCharacters(word.Text()));
  return words;
}
bool ContainsAny(const std::u32string& text, const std::vector<std::u32string>& words) {
  return std::ranges::any_of(words, [&](const std::u32string& word) { return text.find(word) != text.npos; });
}
}  // namespace

BadWordList::BadWordList(const ServerJson& lists)
    : _justWord(Words(lists["justWord"])),
      _wholeSentence(Words(lists["wholeSentence"])),
      _whitelist(Words(lists["whitelist"])) {
  for (const ServerJson& pattern : lists["regex"].Elements()) {
    // RE2 does not throw on a bad pattern, so ok() decides. A broken one is logged and left out,
    // and the others still work.
    auto expression = std::make_shared<re2::RE2>(pattern.Text(), re2::RE2::Quiet);
    if (expression->ok())
      _regex.push_back(std::move(expression));
    else
      LogManager::LogError(LogTag::Social, "Not a pattern of bad words: {}", pattern.Text());
  }
}

bool BadWordList::Allows(std::u32string_view text, bool isExact) const {
  std::u32string joined(text);
  std::erase(joined, U' ');
  // The whitelist is searched in the joined text, so an entry that contains a blank cannot match.
  return !HasBadWord(text, joined, isExact) || ContainsAny(joined, _whitelist);
}
bool BadWordList::HasBadWord(std::u32string_view text, const std::u32string& joined, bool isExact) const {
  for (size_t start = 0, end = 0; end != text.npos; start = end + 1) {
    // For "ab cd" the parts are 0 to 2 and 3 to the end. At the last word `end` is npos, substr
    // cuts the length to what is left, and the loop stops.
    end = text.find(U' ', start);
    const std::u32string_view part = text.substr(start, end - start);
    // Loosely, a listed word of 4 letters matches parts of up to 5; "ph" for f uses up that one
    // extra character.
    for (const std::u32string& word : _justWord)
      if (isExact ? part == word : part.size() < word.size() + 2 && BeginsLike(part, word)) return true;
  }
  // RE2 reads bytes, so the characters are turned back into text, once for all patterns.
  const std::string plain = ToText(joined);
  return ContainsAny(joined, _wholeSentence) ||
         std::ranges::any_of(_regex, [&](const auto& pattern) { return re2::RE2::PartialMatch(plain, *pattern); });
}
}  // namespace game
