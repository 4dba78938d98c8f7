#pragma once
#include <memory>
#include <string>

namespace engine {
class Texture;

// A picture that has come from somewhere, as large as it is. Null where it is none.
std::shared_ptr<Texture> DecodePicture(const std::string& bytes);
}  // namespace engine
