#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace engine {
// Pixels to draw with. It reaches the graphics card when something is first drawn with it, so that it can be made and
// written to without a screen.
class Texture {
 public:
  enum class Format {
    Colours,   // four bytes per pixel
    Distances  // one byte per pixel
  };
  // The picture file at this path; null where there is none. Its pixels are read when they are first drawn.
  static std::shared_ptr<Texture> Read(const std::string& path);
  // All zero at first.
  Texture(int width, int height, Format format);
  ~Texture();

  int Width() const { return _width; }
  int Height() const { return _height; }
  // Replaces a part of the pixels; rows go downwards from the upper left corner.
  void Write(int x, int y, int width, int height, std::span<const uint8_t> pixels);

 private:
  friend class Graphics;
  Texture() = default;

  std::string _file;  // of a picture
  int _width = 0, _height = 0;
  Format _format = Format::Colours;
  std::vector<uint8_t> _pixels;          // given back once a picture is on the card
  int _changedFrom = 0, _changedTo = 0;  // rows that the card does not know yet
  unsigned _onCard = 0;
};
}  // namespace engine
