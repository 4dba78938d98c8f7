#pragma once
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace engine {
// A way of colouring what is drawn.
struct Shader {
  struct Input {
    std::string_view Name;
    Vec4 Default{0};
  };
  std::string_view Name;
  std::vector<Input> Inputs;

  // Null for an unknown name.
  static const Shader* Find(std::string_view name);
};
}  // namespace engine
