#include "engine/drawing/Texture.h"

#include <algorithm>
#include <cstring>

#include "engine/core/Log.h"
#include "engine/files/Resources.h"

namespace engine {
static int BytesPerPixel(Texture::Format format) {
  return format == Texture::Format::Colours ? 4 : 1;
}

std::shared_ptr<Texture> Texture::Read(const std::string& path) {
  const auto file = Resources::Instance().FindFile(path, {".png"});
  if (!file) return nullptr;
  const std::shared_ptr<Texture> texture(new Texture);
  texture->_file = *file;
  return texture;
}

Texture::Texture(int width, int height, Format format)
    : _width(width),
      _height(height),
      _format(format),
      _pixels(size_t(width) * size_t(height) * size_t(BytesPerPixel(format))),
      _changedTo(height) {}

Texture::~Texture() = default;

void Texture::Write(int x, int y, int width, int height, std::span<const uint8_t> pixels) {
  const int bytes = BytesPerPixel(_format);
  Assert(x >= 0 && y >= 0 && width >= 0 && height >= 0 && x + width <= _width && y + height <= _height &&
             pixels.size() == size_t(width) * size_t(height) * size_t(bytes),
         "pixels beside a texture");
  for (int row = 0; row < height; ++row)
    std::memcpy(&_pixels[size_t((y + row) * _width + x) * size_t(bytes)], &pixels[size_t(row * width * bytes)],
                size_t(width * bytes));
  _changedFrom = _changedFrom < _changedTo ? std::min(_changedFrom, y) : y;
  _changedTo = std::max(_changedTo, y + height);
}
}  // namespace engine
