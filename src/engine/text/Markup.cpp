/*
 * Turns a text into a list of characters that each carry the size, colour and style in force where
 * they stand. ReadMarkup cuts the text at angle brackets and hands the parts to a Reader, whose
 * AddTag changes the open tags and whose AddText appends characters under them. What AddTag
 * refuses is shown as text. Sprites come in by name from a tag, or by character from the text
 * itself.
 */
#include "engine/text/Markup.h"

#include <fast_float/fast_float.h>

#include <charconv>

#include "engine/core/Unicode.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/FieldReaders.h"

namespace engine {
std::shared_ptr<InlineSprites> InlineSprites::Read(const std::string& path) {
  return ReadRecordFile<InlineSprites>(path);
}
const InlineSprite* InlineSprites::Find(std::string_view name) const {
  const auto found =
      std::find_if(Sprites.begin(), Sprites.end(), [&](const InlineSprite& sprite) { return sprite.Name == name; });
  // Sprites that stand for an emoji may have no name, so an empty one must not match them.
  return found == Sprites.end() || name.empty() ? nullptr : &*found;
}
const InlineSprite* InlineSprites::Find(char32_t character) const {
  const auto found = std::find_if(Sprites.begin(), Sprites.end(),
                                  [&](const InlineSprite& sprite) { return char32_t(sprite.Character) == character; });
  // 0 is the default of sprites that have only a name.
  return found == Sprites.end() || character == 0 ? nullptr : &*found;
}

namespace {
constexpr char32_t SpriteMark = 0xfffc;

// What shows nothing and takes no room: controls, joiners, marks of direction, the choice between two looks of an
// emoji.
bool IsSilent(char32_t c) {
  // A carriage return counts as silent, so a line end of two characters gives one break.
  return (c < 0x20 && c != '\n' && c != '\t') || (c >= 0x7f && c < 0xa0) || c == 0xad || (c >= 0x200b && c < 0x2010) ||
         (c >= 0x202a && c < 0x202f) || (c >= 0x2060 && c < 0x2070) || (c >= 0xfe00 && c < 0xfe10) || c == 0xfeff ||
         (c >= 0xe0000 && c < 0xe1000);
}

class Reader {
 public:
  Reader(const InlineSprites& sprites, std::pmr::memory_resource* memory) : Characters(memory), _sprites(sprites) {}
  std::pmr::vector<MarkedCharacter> Characters;

  void AddText(std::string_view text) {
    while (!text.empty()) {
      const char32_t c = TakeCharacter(text);
      if (!IsSilent(c)) Add(c == '\t' ? U' ' : c, _sprites.Find(c));
    }
  }

  // Reads what stands between < and >. Returns false if it is no valid tag.
  bool AddTag(std::string_view tag) {
    if (tag == "br") return Add('\n', nullptr);
    // Counts, so nested tags need as many ends; the new count is never 0 and reads as true.
    if (tag == "b") return ++_bold;
    if (tag == "i") return ++_italic;
    // Only an open tag can be closed; a stray end gives false and stays visible.
    if (tag == "/b") return _bold > 0 && _bold--;
    if (tag == "/i") return _italic > 0 && _italic--;
    if (tag == "/size") return End(_sizes);
    if (tag == "/color") return End(_colours);
    if (Take(tag, "size=")) return AddSize(tag);
    if (Take(tag, "color=")) return AddColour(tag);
    if (Take(tag, "sprite name=\"") && tag.ends_with('"')) {
      const InlineSprite* sprite = _sprites.Find(tag.substr(0, tag.size() - 1));
      return sprite && Add(SpriteMark, sprite);
    }
    return false;
  }

 private:
  struct Size {
    float Value = 1;
    bool IsOwn = false;
  };

  bool Add(char32_t character, const InlineSprite* sprite) {
    // The innermost size replaces the outer ones: 50% inside 80% is 50%, not 40%.
    const Size size = _sizes.empty() ? Size() : _sizes.back();
    Characters.push_back({sprite ? SpriteMark : character, size.Value, size.IsOwn, _bold > 0, _italic > 0,
                          _colours.empty() ? std::nullopt : std::optional(_colours.back()), sprite});
    return true;
  }
  template <class T>
  static bool End(std::vector<T>& open) {
    if (open.empty()) return false;
    open.pop_back();
    return true;
  }
  static bool Take(std::string_view& text, std::string_view start) {
    const bool starts = text.starts_with(start);
    if (starts) text.remove_prefix(start.size());
    return starts;
  }
  bool AddSize(std::string_view value) {
    float number = 0;
    const auto [end, error] = fast_float::from_chars(value.data(), value.data() + value.size(), number);
    const bool isShare = value.ends_with('%');
    // The number must reach the end or a closing % sign: 80% gives 0.8 as a share, 4.5 gives a
    // size of its own.
    if (error != std::errc() || end + isShare != value.data() + value.size()) return false;
    // Written this way round, it refuses NaN too.
    if (!(number > 0 && number <= 1000)) return false;
    _sizes.push_back(isShare ? Size{number / 100, false} : Size{number, true});
    return true;
  }
  bool AddColour(std::string_view value) {
    uint32_t number = 0;
    const bool hasAlpha = value.size() == 9;
    if (!value.starts_with('#') || (value.size() != 7 && !hasAlpha)) return false;
    const auto [end, error] = std::from_chars(value.data() + 1, value.data() + value.size(), number, 16);
    if (error != std::errc() || end != value.data() + value.size()) return false;
    // Without alpha the colour is opaque: #FF8040 becomes 0xFF8040FF.
    if (!hasAlpha) number = number << 8 | 0xff;
    const auto part = [&](int shift) { return float(number >> shift & 0xff) / 255; };
    _colours.push_back({part(24), part(16), part(8), part(0)});
    return true;
  }

  const InlineSprites& _sprites;
  int _bold = 0, _italic = 0;
  std::vector<Size> _sizes;
  std::vector<Colour> _colours;
};
}  // namespace

std::pmr::vector<MarkedCharacter> ReadMarkup(std::string_view text, bool markup, const InlineSprites& sprites,
                                             std::pmr::memory_resource* memory) {
  Reader reader(sprites, memory);
  reader.Characters.reserve(text.size());
  if (!markup) {
    reader.AddText(text);
    // A member is not moved out by a plain return, so it is said here.
    return std::move(reader.Characters);
  }
  while (!text.empty()) {
    // Looks for > behind the <, so one that stands before it is plain text.
    const size_t start = text.find('<'), end = text.find('>', start == text.npos ? 0 : start);
    if (start == text.npos || end == text.npos) break;
    reader.AddText(text.substr(0, start));
    text.remove_prefix(start);
    const bool isTag = reader.AddTag(text.substr(1, end - start - 1));
    // Takes only the < as text and reads on right behind it: in "a < b <b>c" the first try fails,
    // and <b> is still found.
    if (!isTag) reader.AddText("<");
    text.remove_prefix(isTag ? end - start + 1 : 1);
  }
  reader.AddText(text);
  return std::move(reader.Characters);
}
}  // namespace engine
