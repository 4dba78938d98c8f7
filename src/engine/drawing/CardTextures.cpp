#include "engine/drawing/CardTextures.h"

#include <GLES3/gl3.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/drawing/PackedPicture.h"
#include "engine/drawing/Texture.h"
#include "engine/files/Files.h"

namespace engine {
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

int64_t CardTextures::Bytes() const {
  int64_t bytes = 0;
  for (const auto& [texture, entry] : _all) bytes += entry.Bytes;
  return bytes;
}

bool CardTextures::Holds(const std::shared_ptr<Texture>& texture) const {
  const auto known = _all.find(texture.get());
  return known != _all.end() && known->second.Source.lock() == texture;
}
void CardTextures::Bind(int unit, const std::shared_ptr<Texture>& texture) {
  glActiveTexture(GL_TEXTURE0 + unsigned(unit));
  Entry& entry = _all[texture.get()];
  if (entry.Source.lock() == texture) {
    glBindTexture(GL_TEXTURE_2D, entry.Name);
    if (texture->_changedFrom < texture->_changedTo) UploadChanges(*texture);
    return;
  }
  // New, or another texture had this address before.
  if (entry.Name) glDeleteTextures(1, &entry.Name);
  entry.Source = texture;
  glGenTextures(1, &entry.Name);
  glBindTexture(GL_TEXTURE_2D, entry.Name);
  entry.Bytes = Upload(*texture);
  texture->_changedFrom = texture->_changedTo = 0;
}

int64_t CardTextures::Upload(const Texture& texture) {
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (!texture._file.empty()) return UploadFile(texture);
  const int width = texture.Width(), height = texture.Height();
  const bool coloured = texture._format == Texture::Format::Colours;
  glTexStorage2D(GL_TEXTURE_2D, 1, coloured ? GL_RGBA8 : GL_R8, width, height);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, coloured ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE,
                  texture._pixels.data());
  return int64_t(texture._pixels.size());
}

// Whether the card takes compressed blocks (ASTC). Drivers that draw without a card unpack them more slowly than we do.
static bool KnowsBlocks() {
  const std::string_view extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS)),
                         renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return extensions.find("GL_KHR_texture_compression_astc_ldr") != extensions.npos &&
         !renderer.starts_with("llvmpipe") && !renderer.starts_with("softpipe");
}

int64_t CardTextures::UploadFile(const Texture& texture) {
  constexpr unsigned blocksOfSix = 0x93B4;  // GL_COMPRESSED_RGBA_ASTC_6x6_KHR
  static const bool knowsBlocks = KnowsBlocks();
  const std::string bytes = ReadFile(texture._file).value_or("");
  const PackedPicture picture({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
  const auto& sizes = picture.Sizes();
  if (sizes.empty() || sizes[0].Width != texture.Width() || sizes[0].Height != texture.Height()) {
    Log::Error("cannot read {}", texture._file);
    constexpr uint8_t loud[] = {255, 0, 255, 255};
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, 1, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, loud);
    return sizeof loud;
  }
  if (sizes.size() > 1) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  // Tells the driver how many sizes there will be. Otherwise it would first make room for all possible ones.
  glTexStorage2D(GL_TEXTURE_2D, int(sizes.size()), knowsBlocks ? blocksOfSix : GL_RGBA8, texture.Width(),
                 texture.Height());
  int64_t held = 0;
  for (int i = 0; i < int(sizes.size()); ++i) {
    const auto& size = sizes[size_t(i)];
    held += int64_t(size.Blocks.size());
    if (knowsBlocks)
      glCompressedTexSubImage2D(GL_TEXTURE_2D, i, 0, 0, size.Width, size.Height, blocksOfSix, int(size.Blocks.size()),
                                size.Blocks.data());
    else
      glTexSubImage2D(GL_TEXTURE_2D, i, 0, 0, size.Width, size.Height, GL_RGBA, GL_UNSIGNED_BYTE,
                      PackedPicture::Unpack(size).data());
  }
  return held;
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
