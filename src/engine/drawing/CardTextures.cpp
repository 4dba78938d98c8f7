#include "engine/drawing/CardTextures.h"

#include <GLES3/gl3.h>

#include <algorithm>

#include "engine/drawing/PictureFile.h"
#include "engine/drawing/Texture.h"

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
  const int width = texture.Width(), height = texture.Height();
  const bool coloured = texture._format == Texture::Format::Colours;
  std::vector<PicturePixels> sizes;
  if (texture._file.empty())
    sizes.push_back({PicturePixels(), texture._pixels.data()});
  else
    sizes = ReadPicture(texture._file, width, height);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, sizes.size() > 1 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  // Says at once how many sizes there will be, or the driver would make room for all, and once more for the right ones.
  glTexStorage2D(GL_TEXTURE_2D, int(sizes.size()), coloured ? GL_RGBA8 : GL_R8, width, height);
  for (int i = 0; i < int(sizes.size()); ++i)
    glTexSubImage2D(GL_TEXTURE_2D, i, 0, 0, width >> i, height >> i, coloured ? GL_RGBA : GL_RED, GL_UNSIGNED_BYTE,
                    sizes[size_t(i)].get());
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
