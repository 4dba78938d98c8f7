#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/data/ServerJson.h"

namespace re2 {
class RE2;
}

namespace game {
// The words of one language that nobody may write, as content/badwords.txt lists them, in small letters.
class BadWordList {
 public:
  BadWordList() = default;
  explicit BadWordList(const ServerJson& lists);

  // `text` must be in small letters. With `isExact`, a word of `_justWord` counts only if it is written exactly so.
  bool Allows(std::u32string_view text, bool isExact = false) const;

 private:
  bool HasBadWord(std::u32string_view text, const std::u32string& joined, bool isExact) const;

  // A word of the text is bad when it begins like one of these, also with look-alike letters, and is longer by one
  // letter at most.
  std::vector<std::u32string> _justWord;
  // These are looked for anywhere, also across the blanks between words. The list is short, because harmless texts such
  // as "wenig gern" can contain one.
  std::vector<std::u32string> _wholeSentence;
  std::vector<std::shared_ptr<const re2::RE2>> _regex;
  // A text with one of these is harmless whatever else it has.
  std::vector<std::u32string> _whitelist;
};
}  // namespace game
