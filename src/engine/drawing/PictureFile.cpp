#include "engine/drawing/PictureFile.h"

#include <SDL_image.h>

#include <cstring>
#include <fstream>
#include <memory>
#include <sstream>

#include "engine/core/Log.h"
#include "engine/drawing/Texture.h"

namespace engine {
namespace {
using Surface = std::shared_ptr<SDL_Surface>;

// Where a part of a PNG claims to be longer than the file, the library goes on behind its end for minutes.
bool IsWhole(std::istream&& picture) {
  const std::streamoff size = picture.seekg(0, std::ios::end).tellg();
  uint8_t head[8]{};
  const auto readAt = [&](std::streamoff at) {
    return bool(picture.seekg(at).read(reinterpret_cast<char*>(head), sizeof head));
  };
  if (!readAt(0) || std::memcmp(head, "\x89PNG", 4) != 0) return true;  // of another kind
  constexpr int frame = 12;                                             // length, name and sum
  for (std::streamoff at = sizeof head; at < size;) {
    if (!readAt(at)) return false;
    at += frame + (std::streamoff(head[0]) << 24 | head[1] << 16 | head[2] << 8 | head[3]);
    if (at > size) return false;
  }
  return true;
}

// Four bytes for each pixel, whatever the file has.
Surface ToBytes(SDL_Surface* read) {
  Surface surface(read, SDL_FreeSurface);
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
  return surface;
}

// Blending and shrinking are only right for colours that are multiplied by their alpha.
void Multiply(uint8_t* pixels, size_t size) {
  for (size_t i = 0; i < size; i += 4) {
    const unsigned alpha = pixels[i + 3];
    if (alpha == 255) continue;
    for (size_t part = i; part < i + 3; ++part) pixels[part] = uint8_t((pixels[part] * alpha + 127) / 255);
  }
}

// Drivers can do this too, but those that draw without a card take longer for it than for the whole first picture.
PicturePixels Halve(const PicturePixels& pixels, int width, int height) {
  const size_t halfWidth = size_t(width) / 2, halfHeight = size_t(height) / 2;
  const auto half = std::make_shared_for_overwrite<uint8_t[]>(halfWidth * halfHeight * 4);
  const auto pixel = [&pixels, width](size_t x, size_t y) {
    uint32_t value;
    std::memcpy(&value, &pixels[(y * size_t(width) + x) * 4], 4);
    return value;
  };
  // Two of the four parts at a time, with room between them for the sum.
  constexpr uint32_t Parts = 0x00FF00FF, Rounding = 0x00020002;
  for (size_t y = 0; y < halfHeight; ++y)
    for (size_t x = 0; x < halfWidth; ++x) {
      uint32_t even = Rounding, odd = Rounding;
      for (const uint32_t one :
           {pixel(2 * x, 2 * y), pixel(2 * x + 1, 2 * y), pixel(2 * x, 2 * y + 1), pixel(2 * x + 1, 2 * y + 1)}) {
        even += one & Parts;
        odd += one >> 8 & Parts;
      }
      const uint32_t mean = (even >> 2 & Parts) | (odd >> 2 & Parts) << 8;
      std::memcpy(&half[(y * halfWidth + x) * 4], &mean, 4);
    }
  return half;
}
}  // namespace

std::vector<PicturePixels> ReadPicture(const std::string& file, int width, int height) {
  const Surface surface = ToBytes(IsWhole(std::ifstream(file, std::ios::binary)) ? IMG_Load(file.c_str()) : nullptr);
  const size_t size = size_t(width) * size_t(height) * 4;
  if (!surface || surface->w != width || surface->h != height) {
    Log::Error("cannot read {}: {}", file, IMG_GetError());
    const auto loud = std::make_shared<uint8_t[]>(size, 0xFF);
    for (size_t green = 1; green < size; green += 4) loud[green] = 0;
    return {loud};
  }
  // The pixels stay where they were read: a copy of a large picture takes longer than all work on it.
  auto* const pixels = static_cast<uint8_t*>(surface->pixels);
  Multiply(pixels, size);
  constexpr size_t Most = 3;
  std::vector<PicturePixels> sizes{{surface, pixels}};
  for (; sizes.size() < Most && width > 1 && height > 1; width /= 2, height /= 2)
    sizes.push_back(Halve(sizes.back(), width, height));
  return sizes;
}

std::shared_ptr<Texture> DecodePicture(const std::string& bytes) {
  if (bytes.empty() || !IsWhole(std::istringstream(bytes))) return nullptr;
  const Surface surface = ToBytes(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1));
  if (!surface) return nullptr;
  const std::span pixels(static_cast<uint8_t*>(surface->pixels), size_t(surface->w) * size_t(surface->h) * 4);
  Multiply(pixels.data(), pixels.size());
  const auto texture = std::make_shared<Texture>(surface->w, surface->h, Texture::Format::Colours);
  texture->Write(0, 0, surface->w, surface->h, pixels);
  return texture;
}
}  // namespace engine
