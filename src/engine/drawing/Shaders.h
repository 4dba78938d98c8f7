#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace engine {
// A way of colouring what is drawn.
struct Shader {
  enum class Kind { Flat, Solid };
  struct Input {
    std::string_view Name;
    Vec4 Default{0};
    bool IsTexture = false;
  };
  std::string_view Name;
  // GLSL with a function `vec4 Paint()`, which gives a pixel whose colour is multiplied by its alpha. Every input is a
  // vec4 (or a sampler2D) of its name; Shaders.cpp tells what else there is.
  std::string_view Code;
  std::vector<Input> Inputs = {};
  Kind For = Kind::Flat;
  bool UsesArea = false;  // then what it paints is drawn one by one

  // They stand in ShaderTable.cpp.
  static const std::vector<Shader>& All();
  // Null for an unknown name.
  static const Shader* Find(std::string_view name);
  // Stands for a missing one, and is overlooked by nobody.
  static const Shader& Loud(Kind kind = Kind::Flat);
  // This one, or the loud one where it is made for the other kind.
  const Shader& Fitting(Kind kind) const { return For == kind ? *this : Loud(kind); }
  // The whole program for pixels.
  std::string PixelCode() const;
};
}  // namespace engine
