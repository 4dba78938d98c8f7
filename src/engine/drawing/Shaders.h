#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace engine {
// Code that colours pixels, and its inputs.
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
  bool UsesArea = false;  // whether the code uses `Area`; such pictures are drawn one by one

  // They are listed in ShaderTable.cpp.
  static const std::vector<Shader>& All();
  // Null for an unknown name.
  static const Shader* Find(std::string_view name);
  // Paints everything magenta. It stands in for a missing shader, so that nobody overlooks this.
  static const Shader& Loud(Kind kind = Kind::Flat);
  // This shader, or the loud one if this is made for the other kind.
  const Shader& Fitting(Kind kind) const { return For == kind ? *this : Loud(kind); }
  // The complete code of the pixel shader.
  std::string PixelCode() const;
};
}  // namespace engine
