#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {
using PicturePixels = std::shared_ptr<const uint8_t[]>;

// The pixels of a picture file as a graphics card wants them: colours multiplied by their alpha, four bytes each, rows
// from the top. First as large as the file, then halved and halved again, for what is drawn smaller: the gaps on a page
// are wide enough for two halvings. A file that is not a picture of that size gives a loud colour and an error.
std::vector<PicturePixels> ReadPicture(const std::string& file, int width, int height);

class Texture;
// A picture that has come from somewhere, as large as it is. Null where it is none.
std::shared_ptr<Texture> DecodePicture(const std::string& bytes);
}  // namespace engine
