#pragma once
#include <memory>
#include <memory_resource>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Fields.h"

namespace engine {
struct Sprite;

// A picture that stands in texts like a character.
struct InlineSprite : Record {
  std::string Name;   // <sprite name="coin">
  int Character = 0;  // an emoji instead: its place in the private area of Unicode
  std::shared_ptr<Sprite> Picture;
  float Height = 1.1f;  // a share of the text's size
  FIELDS(Record, Name, Character, Picture, Height)
};
// content/Fonts/Sprites.json
struct InlineSprites : Record {
  std::vector<InlineSprite> Sprites;
  FIELDS(Record, Sprites)
  static std::shared_ptr<InlineSprites> Read(const std::string& path);
  // Null for an unknown one.
  const InlineSprite* Find(std::string_view name) const;
  const InlineSprite* Find(char32_t character) const;
};

// A character with what the tags around it ask for.
struct MarkedCharacter {
  char32_t Character;
  float Size = 1;
  bool HasOwnSize = false;  // `Size` counts as that of a text, instead of as a share of it
  bool Bold = false, Italic = false;
  std::optional<Colour> Paint = {};
  const InlineSprite* Sprite = nullptr;
};

// Knows <size=80%>, <size=4.5>, <color=#FF8040>, <b> and <i> with their ends, <br> and <sprite name="coin">. All other
// tags are text, and so is everything without `markup`. The result lies in `memory`.
std::pmr::vector<MarkedCharacter> ReadMarkup(std::string_view text, bool markup, const InlineSprites& sprites,
                                             std::pmr::memory_resource* memory = std::pmr::get_default_resource());
}  // namespace engine
