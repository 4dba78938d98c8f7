#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace engine {
// Pixels to draw with. They reach the graphics card when something is first drawn with them, so that a texture can be
// made and written to without a screen.
class Texture {
 public:
  enum class Format {
    Colours,   // four bytes per pixel, colours multiplied by their alpha
    Distances  // one byte per pixel
  };
  // The picture file at this path; null if there is none. Its pixels are read when they are first drawn.
  static std::shared_ptr<Texture> Read(const std::string& path);
  // Stands in for a missing or broken picture. Its pattern is hard to overlook.
  static std::shared_ptr<Texture> Placeholder();
  // One white pixel.
  static std::shared_ptr<Texture> White();
  // All zero at first.
  Texture(int width, int height, Format format);

  int Width() const { return _width; }
  int Height() const { return _height; }
  // Replaces a part of the pixels; rows go downwards from the upper left corner.
  void Write(int x, int y, int width, int height, std::span<const uint8_t> pixels);

 private:
  friend class CardTextures;
  Texture() = default;

  std::string _file;  // set for a picture file, whose pixels are not kept here
  int _width = 0, _height = 0;
  Format _format = Format::Colours;
  std::vector<uint8_t> _pixels;
  int _changedFrom = 0, _changedTo = 0;  // rows that the card does not know yet
};
}  // namespace engine
