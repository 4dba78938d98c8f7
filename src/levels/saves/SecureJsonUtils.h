#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "foundation/Namespace.h"

namespace game {
// Packs and locks what is stored on the device, so that nobody changes it with a text editor. The key stands in
// Settings/Saves.json; whoever has the game has the key, so this keeps no secrets.
class SecureJsonUtils {
 public:
  // No value if the settings have no key.
  static std::optional<std::string> Protect(std::string_view json);
  // No value if the text does not come from Protect with the same key.
  static std::optional<std::string> Unprotect(std::string_view stored);
};
}  // namespace game
