#include "engine/drawing/PictureFile.h"

#include <SDL_image.h>

#include <cstring>
#include <span>
#include <sstream>

#include "engine/drawing/Texture.h"

namespace engine {
namespace {
using Surface = std::shared_ptr<SDL_Surface>;

// Accepts only JPEG files, and PNG files in which no part claims to be longer than the file: the library would read on
// behind the end for minutes. Other formats are refused, because the library believes any size that they claim.
bool IsSane(std::istream&& picture) {
  const std::streamoff size = picture.seekg(0, std::ios::end).tellg();
  uint8_t head[8]{};
  const auto readAt = [&](std::streamoff at) {
    return bool(picture.seekg(at).read(reinterpret_cast<char*>(head), sizeof head));
  };
  if (!readAt(0)) return false;
  if (std::memcmp(head, "\xFF\xD8", 2) == 0) return true;
  if (std::memcmp(head, "\x89PNG", 4) != 0) return false;
  constexpr int frame = 12;  // length, name and sum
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
}  // namespace

std::shared_ptr<Texture> DecodePicture(const std::string& bytes) {
  if (bytes.empty() || !IsSane(std::istringstream(bytes))) return nullptr;
  const Surface surface = ToBytes(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1));
  if (!surface) return nullptr;
  const std::span pixels(static_cast<uint8_t*>(surface->pixels), size_t(surface->w) * size_t(surface->h) * 4);
  Multiply(pixels.data(), pixels.size());
  const auto texture = std::make_shared<Texture>(surface->w, surface->h, Texture::Format::Colours);
  texture->Write(0, 0, surface->w, surface->h, pixels);
  return texture;
}

bool SavePicture(const std::filesystem::path& file, int width, int height, std::vector<uint8_t> pixels) {
  const Surface picture(
      SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 24, width * 3, SDL_PIXELFORMAT_RGB24),
      SDL_FreeSurface);
  std::error_code ignored;
  std::filesystem::create_directories(file.parent_path(), ignored);
  if (IMG_SavePNG(picture.get(), file.c_str()) == 0) return true;
  Log::Error("cannot write {}: {}", file.string(), IMG_GetError());
  return false;
}
}  // namespace engine
