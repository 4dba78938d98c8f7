#include "engine/drawing/CardTextures.h"

#include <GLES3/gl3.h>
#include <SDL_image.h>

#include <algorithm>
#include <bit>

#include "engine/core/Log.h"
#include "engine/drawing/Texture.h"

namespace engine {
namespace {
struct SurfaceEnd {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceEnd>;

// Blending and shrinking are only right for colours that are multiplied by their alpha.
void Multiply(SDL_Surface& surface) {
  for (int y = 0; y < surface.h; ++y) {
    auto* pixel = static_cast<uint8_t*>(surface.pixels) + y * surface.pitch;
    for (int x = 0; x < surface.w; ++x, pixel += 4)
      for (int part = 0; part < 3; ++part) pixel[part] = uint8_t((pixel[part] * pixel[3] + 127) / 255);
  }
}
}  // namespace

CardTextures::~CardTextures() {
  for (const auto& [texture, entry] : _all) glDeleteTextures(1, &entry.Name);
}

void CardTextures::ForgetUnused() {
  std::erase_if(_all, [](const auto& item) {
    if (!item.second.Source.expired()) return false;
    glDeleteTextures(1, &item.second.Name);
    return true;
  });
}

void CardTextures::Bind(int unit, const std::shared_ptr<Texture>& texture) {
  glActiveTexture(GL_TEXTURE0 + unsigned(unit));
  Entry& entry = _all[texture.get()];
  if (entry.Source.lock() == texture) {
    glBindTexture(GL_TEXTURE_2D, entry.Name);
    if (texture->_changedFrom < texture->_changedTo) UploadChanges(*texture);
    return;
  }
  // New, or another one has died at this address.
  if (entry.Name) glDeleteTextures(1, &entry.Name);
  entry.Source = texture;
  glGenTextures(1, &entry.Name);
  glBindTexture(GL_TEXTURE_2D, entry.Name);
  Upload(*texture);
  texture->_changedFrom = texture->_changedTo = 0;
}

void CardTextures::Upload(const Texture& texture) {
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  const bool coloured = texture._format == Texture::Format::Colours;
  // Says at once how many sizes there will be, or the driver would make room for all, and once more for the right ones.
  const auto fill = [&](const void* pixels, int sizes) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, sizes > 1 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexStorage2D(GL_TEXTURE_2D, sizes, coloured ? GL_RGBA8 : GL_R8, texture.Width(), texture.Height());
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, texture.Width(), texture.Height(), coloured ? GL_RGBA : GL_RED,
                    GL_UNSIGNED_BYTE, pixels);
    if (sizes > 1) glGenerateMipmap(GL_TEXTURE_2D);
  };
  if (texture._file.empty()) return fill(texture._pixels.data(), 1);
  Surface surface(IMG_Load(texture._file.c_str()));
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!surface || surface->w != texture.Width() || surface->h != texture.Height()) {
    Log::Error("cannot read {}: {}", texture._file, IMG_GetError());
    const std::vector<uint32_t> loud(size_t(texture.Width()) * size_t(texture.Height()), 0xFFFF00FF);
    return fill(loud.data(), 1);
  }
  Multiply(*surface);
  // The gaps on a page are wide enough for two halvings.
  const auto largest = unsigned(std::max(texture.Width(), texture.Height()));
  fill(surface->pixels, std::min(3, int(std::bit_width(largest))));
}

void CardTextures::UploadChanges(Texture& texture) {
  const bool coloured = texture._format == Texture::Format::Colours;
  const size_t rowBytes = size_t(texture.Width()) * (coloured ? 4 : 1);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, texture._changedFrom, texture.Width(), texture._changedTo - texture._changedFrom,
                  coloured ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE,
                  &texture._pixels[size_t(texture._changedFrom) * rowBytes]);
  texture._changedFrom = texture._changedTo = 0;
}
}  // namespace engine
