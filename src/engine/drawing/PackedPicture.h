#pragma once
#include <cstdint>
#include <span>
#include <vector>

namespace engine {
// A page of an atlas (.page) as graphics cards take it: colours multiplied by their alpha, in blocks (ASTC) of 6 by 6
// pixels that take 16 bytes each instead of 144. The file has the page at full size, half of it and a quarter, for what
// is drawn smaller; the gaps on a page are too narrow for more halvings. It begins with a mark, width and height. All
// blocks follow, compressed once more to a sixth.
class PackedPicture {
 public:
  static constexpr int BlockSide = 6, BlockBytes = 16, HeaderBytes = 8;

  struct Size {
    int Width, Height;
    std::span<const uint8_t> Blocks;
  };
  // Reads the size from the first bytes of a file. Returns false if these are something else.
  static bool ReadSize(std::span<const uint8_t> head, int& width, int& height);
  static std::vector<uint8_t> Head(int width, int height) {
    return {'P', 'A', 'G', 'E', uint8_t(width), uint8_t(width >> 8), uint8_t(height), uint8_t(height >> 8)};
  }
  static size_t BlocksLength(int width, int height) {
    const auto blocksFor = [](int pixels) { return size_t((pixels + BlockSide - 1) / BlockSide); };
    return blocksFor(width) * blocksFor(height) * BlockBytes;
  }

  // Has no sizes if the bytes are something else, or incomplete.
  explicit PackedPicture(std::span<const uint8_t> file);
  PackedPicture(const PackedPicture&) = delete;
  const std::vector<Size>& Sizes() const { return _sizes; }

  // Returns four bytes for each pixel, for cards that do not know the blocks.
  static std::vector<uint8_t> Unpack(const Size& size);

 private:
  std::vector<uint8_t> _blocks;
  std::vector<Size> _sizes;
};
}  // namespace engine
