#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Texture;

// Decodes a JPEG or PNG picture from outside. Null if the bytes are no such picture.
std::shared_ptr<Texture> DecodePicture(const std::string& bytes);

// Saves a PNG file, and makes its folder. `pixels` has red, green and blue of each pixel, row by row from the top.
// Returns false, with a log line, if the file cannot be written.
bool SavePicture(const std::filesystem::path& file, int width, int height, std::vector<uint8_t> pixels);
}  // namespace engine
