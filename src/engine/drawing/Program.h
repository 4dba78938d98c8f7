#pragma once
#include <string>
#include <unordered_map>

#include "engine/core/Math.h"

namespace engine {
class CardTextures;
class MaterialValues;
struct Shader;
class View;

// Code that runs on the graphics card. Needs its context, as all that deals with it.
class Program {
 public:
  // Corners' inputs are numbered in their code by layout(location).
  Program(const std::string& name, const std::string& cornerCode, const std::string& pixelCode);
  ~Program();
  Program(const Program&) = delete;

  // Comes first. Tells what every shader may ask: the view, the time, and who throws shadows.
  void Begin(const View& view, int width, int height);
  // Values that the code does not know are ignored.
  void Set(const std::string& name, int value);
  void Set(const std::string& name, const Vec4& value);
  void Set(const std::string& name, const Mat4& value);
  // All that a shader wants to be told; overrides win.
  void SetInputs(const Shader& shader, const MaterialValues& values, const MaterialValues& overrides,
                 CardTextures& textures);

 private:
  int PlaceOf(const std::string& name);
  const unsigned _program;
  std::unordered_map<std::string, int> _places;
};

// Textures are sampled by number: these two have theirs, and those of materials follow.
enum TextureUnit { PictureUnit, HeightsUnit, FirstInputUnit };
}  // namespace engine
