/*
 * Replaces typed emoji with single characters taken from a table that is parsed from a text
 * resource. Texts are decoded into code points first, so that the search works on whole
 * characters, and are encoded again at the end. The public methods get the table through Emojis(),
 * so whichever runs first may have to wait for it to be read. A table that is missing or damaged
 * comes out empty, and then no emoji is recognised but texts still pass through.
 */
#include "foundation/texts/EmojiUtils.h"

#include <algorithm>
#include <charconv>
#include <map>

#include "engine/core/Unicode.h"
#include "engine/files/Resources.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
constexpr const char* EmojiUnicodeLibFilePath = "Fonts/EmojiUnicodeLib";
constexpr char32_t VariationSelector = 0xFE0F;

// The transparent std::less<> lets FirstEmoji search with a view of the text, without building a
// string for each length it tries.
struct EmojiTable {
  std::map<std::u32string, char32_t, std::less<>> Characters;
  static std::shared_ptr<EmojiTable> Read(const std::string& path);
};

// The digits must fill the whole piece: an empty one or one with a stray character throws, which
// makes Read drop the table. In base 16 "1f600" gives 0x1F600.
char32_t Number(std::string_view digits, int base) {
  uint32_t number = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, base);
  if (error != std::errc() || end != digits.data() + digits.size())
    throw std::runtime_error("not a number: " + std::string(digits));
  return number;
}

// A damaged table counts as none, so that nobody sees half of the emoji.
std::shared_ptr<EmojiTable> EmojiTable::Read(const std::string& path) {
  auto table = std::make_shared<EmojiTable>();
  const auto file = Resources::Instance().ReadText(path);
  if (!file) {
    LogManager::LogError(LogTag::Engine, "Could not load EmojiUnicodeLib from Resources!");
    return table;
  }
  try {
    std::string_view rest = *file;
    while (true) {
      std::string_view line = rest.substr(0, rest.find('\n'));
      // The last line may have no line break; the smaller value keeps the cut within the text.
      rest.remove_prefix(std::min(line.size() + 1, rest.size()));
      if (line.ends_with('\r')) line.remove_suffix(1);
      // The end of the text arrives here as an empty line. A blank line within the table ends the
      // reading as well.
      if (line.size() <= 1) break;
      // Without a colon this is the place of the last character, so nothing is left behind it and
      // Number throws.
      const size_t colon = std::min(line.find(':'), line.size() - 1);
      std::u32string emoji;
      // An emoji of several code points has them joined by hyphens. In "1f1e9-1f1ea:57400" the
      // pieces run from 0 to 5 and from 6 to 11, where the colon stands.
      for (size_t from = 0; from < colon;) {
        const size_t end = std::min(line.find('-', from), colon);
        emoji += Number(line.substr(from, end - from), 16);
        from = end + 1;
      }
      table->Characters[emoji] = Number(line.substr(colon + 1), 10);
    }
    LogManager::LogInfo(LogTag::Engine, "Emoji dictionary loaded successfully.");
  } catch (const std::exception& error) {
    LogManager::LogError(LogTag::Engine, "Error occured while loading emoji dictionary! Error: {}", error.what());
    table->Characters.clear();
  }
  return table;
}

const EmojiTable& Emojis() {
  return *Resources::Instance().Load<EmojiTable>(EmojiUnicodeLibFilePath);
}

// The emoji with which the text begins. The longest that counts has four UTF-16 units.
std::pair<size_t, char32_t> FirstEmoji(const EmojiTable& table, std::u32string_view text) {
  // Counts how many characters fit into four units: two above 0xFFFF, or four below.
  size_t length = 0;
  for (int units = 0; length < text.size(); ++length)
    if ((units += text[length] > 0xFFFF ? 2 : 1) > 4) break;
  // Goes from long to short, so that a sequence wins over a shorter emoji with which it begins.
  for (; length > 0; --length)
    if (const auto found = table.Characters.find(text.substr(0, length)); found != table.Characters.end())
      return {length, found->second};
  return {0, 0};
}
}  // namespace

void EmojiUtils::LoadEmojiLib() {
  Emojis();
}
bool EmojiUtils::IsEmoji(std::string_view text) {
  return Emojis().Characters.contains(ToCharacters(text));
}

std::string EmojiUtils::ParseEmojis(std::string_view text) {
  const std::u32string typed = ToCharacters(text);
  std::u32string shown;
  // A plain character begins an emoji only if a special one follows, as in a framed "1".
  const auto isPlain = [&typed](size_t i) { return i >= typed.size() || typed[i] < 0x80; };
  for (size_t i = 0; i < typed.size();) {
    // The place behind the end counts as plain, so a last "1" is copied without a search. In "1"
    // followed by U+FE0F the second character is not plain, and the search starts at the digit.
    if (isPlain(i) && isPlain(i + 1)) {
      shown += typed[i++];
      continue;
    }
    const auto [length, character] = FirstEmoji(Emojis(), std::u32string_view(typed).substr(i));
    // A variation selector that belongs to no entry is dropped; other unknown characters stay.
    if (length)
      shown += character;
    else if (typed[i] != VariationSelector)
      shown += typed[i];
    // Without a match the length is 0, and the loop would stand still.
    i += std::max<size_t>(length, 1);
  }
  return ToText(shown);
}
}  // namespace game
