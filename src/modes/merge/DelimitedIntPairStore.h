#pragma once
#include <string>

#include "foundation/Namespace.h"

namespace game {
// A map from numbers to numbers, which the server keeps as text: "1,25|4,12". Damaged entries are ignored.
struct DelimitedIntPairStore {
  // 0 if the key is missing.
  static int GetValue(const std::string& text, int key);
  static std::string SetValue(const std::string& text, int key, int value);
};
}  // namespace game
