#pragma once
#include <string>

#include "foundation/Namespace.h"

namespace game {
// Whole numbers by whole numbers, in a text that the server keeps: "1,25|4,12". What is damaged in it is passed over.
struct DelimitedIntPairStore {
  // 0 where there is none.
  static int GetValue(const std::string& text, int key);
  static std::string SetValue(const std::string& text, int key, int value);
};
}  // namespace game
