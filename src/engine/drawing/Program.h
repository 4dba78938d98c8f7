#pragma once
#include <string>
#include <unordered_map>

#include "engine/core/Math.h"

namespace engine {
class CardTextures;
class MaterialValues;
struct Shader;
class View;

// A shader program on the graphics card. Like all that uses the card, it needs the card's context.
class Program {
 public:
  // The vertex shader (`cornerCode`) numbers its inputs by layout(location).
  Program(const std::string& name, const std::string& cornerCode, const std::string& pixelCode);
  ~Program();
  Program(const Program&) = delete;

  // Must be called first. Selects the program, and sets what every shader may use: the view, the time and the shadows.
  void Begin(const View& view, int width, int height);
  // Values that the code does not know are ignored.
  void Set(const std::string& name, int value);
  void Set(const std::string& name, const Vec4& value);
  void Set(const std::string& name, const Mat4& value);
  // Sets all inputs of the shader. `overrides` win over `values`.
  void SetInputs(const Shader& shader, const MaterialValues& values, const MaterialValues& overrides,
                 CardTextures& textures);

 private:
  int PlaceOf(const std::string& name);
  const unsigned _program;
  std::unordered_map<std::string, int> _places;
};

// The numbers by which shaders read textures: two are fixed, and the textures of materials follow.
enum TextureUnit { PictureUnit, HeightsUnit, FirstInputUnit };
}  // namespace engine
