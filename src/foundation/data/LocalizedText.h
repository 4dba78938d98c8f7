#pragma once
#include <string>
#include <vector>

#include "engine/scene/Fields.h"
#include "foundation/Namespace.h"

namespace game {
// One language of a text that comes with downloaded content, because it is made after the game.
struct LocalizedText : Record {
  std::string Key, Value;  // "en", "Stars of the sea"
  FIELDS(Record, Key, Value)

  // The text in the current language, or else the first one; empty if the list is empty.
  static std::string Choose(const std::vector<LocalizedText>& texts);
};
}  // namespace game
