/*
 * Makes textures from page files or from pixels in memory. Read takes only the size from a file
 * and remembers its path, while Write copies pixels into memory and notes which rows changed.
 * Placeholder and White are each made once and shared by all callers.
 */
#include "engine/drawing/Texture.h"

#include <algorithm>
#include <cstring>
#include <fstream>

#include "engine/core/Log.h"
#include "engine/drawing/PackedPicture.h"
#include "engine/files/Resources.h"

namespace engine {
static int BytesPerPixel(Texture::Format format) {
  return format == Texture::Format::Colours ? 4 : 1;
}

std::shared_ptr<Texture> Texture::Read(const std::string& path) {
  const auto file = Resources::Instance().FindFile(path, {".page"});
  // A missing file gives null, so that the caller can report it; a file that is no picture gives
  // the placeholder.
  if (!file) return nullptr;
  // Only the size is read now. It stands in the first bytes.
  std::vector<uint8_t> start(PackedPicture::HeaderBytes);
  std::ifstream(*file, std::ios::binary).read(reinterpret_cast<char*>(start.data()), std::streamsize(start.size()));
  const std::shared_ptr<Texture> texture(new Texture);
  texture->_file = *file;
  if (PackedPicture::ReadSize(start, texture->_width, texture->_height)) return texture;
  Log::Error("{} is no picture", file->string());
  return Placeholder();
}

std::shared_ptr<Texture> Texture::Placeholder() {
  static const auto placeholder = [] {
    constexpr int Size = 100, Square = 25;
    auto texture = std::make_shared<Texture>(Size, Size, Format::Colours);
    std::vector<uint8_t> pixels;
    for (int y = 0; y < Size; ++y)
      for (int x = 0; x < Size; ++x) {
        // Squares of 25 pixels alternate: at x 30, y 10 the sum is 1 + 0, which is odd and so
        // dark.
        const bool dark = (x / Square + y / Square) % 2;
        for (const int part : {dark ? 0x35 : 0xFF, dark ? 0x20 : 0x00, dark ? 0x4E : 0xFF, 0xFF})
          pixels.push_back(uint8_t(part));
      }
    texture->Write(0, 0, Size, Size, pixels);
    return texture;
  }();
  return placeholder;
}

std::shared_ptr<Texture> Texture::White() {
  static const auto white = [] {
    auto texture = std::make_shared<Texture>(1, 1, Format::Colours);
    texture->Write(0, 0, 1, 1, std::vector<uint8_t>(4, 0xFF));
    return texture;
  }();
  return white;
}

Texture::Texture(int width, int height, Format format)
    : _width(width),
      _height(height),
      _format(format),
      _pixels(size_t(width) * size_t(height) * size_t(BytesPerPixel(format))),
      _changedTo(height) {}

// Expects rows without gaps, from the top, that lie wholly inside the texture: 2 by 3 pixels with
// colours are exactly 24 bytes.
void Texture::Write(int x, int y, int width, int height, std::span<const uint8_t> pixels) {
  const int bytes = BytesPerPixel(_format);
  Assert(x >= 0 && y >= 0 && width >= 0 && height >= 0 && x + width <= _width && y + height <= _height &&
             pixels.size() == size_t(width) * size_t(height) * size_t(bytes),
         "pixels beside a texture");
  for (int row = 0; row < height; ++row)
    std::memcpy(&_pixels[size_t((y + row) * _width + x) * size_t(bytes)], &pixels[size_t(row * width * bytes)],
                size_t(width * bytes));
  // If no change is pending, the range starts at y, else it grows to hold both. Rows 10 to 20 and
  // then 30 to 35 give 10 to 35, with the untouched rows between them.
  _changedFrom = _changedFrom < _changedTo ? std::min(_changedFrom, y) : y;
  _changedTo = std::max(_changedTo, y + height);
}
}  // namespace engine
