#pragma once
#include <memory>
#include <string>

namespace engine {
class Texture;

// Decodes a JPEG or PNG picture from outside. Null if the bytes are no such picture.
std::shared_ptr<Texture> DecodePicture(const std::string& bytes);
}  // namespace engine
