#pragma once
#include <cstdint>
#include <span>
#include <vector>

namespace engine {
// A page of an atlas (.page) as graphics cards take it: colours multiplied by their alpha, in blocks of 6 by 6 pixels,
// each of which takes 16 bytes in place of 144. First it is as large as the page, then halved and halved again, for
// what is drawn smaller: the gaps on a page are wide enough for two halvings. The file begins with a mark, width and
// height; all blocks follow, packed once more, to a sixth.
class PackedPicture {
 public:
  static constexpr int BlockSide = 6, BlockBytes = 16, HeaderBytes = 8;

  struct Size {
    int Width, Height;
    std::span<const uint8_t> Blocks;
  };
  // What the first bytes of a file say. False where these are something else.
  static bool ReadSize(std::span<const uint8_t> head, int& width, int& height);
  static std::vector<uint8_t> Head(int width, int height) {
    return {'P', 'A', 'G', 'E', uint8_t(width), uint8_t(width >> 8), uint8_t(height), uint8_t(height >> 8)};
  }
  static size_t BlocksLength(int width, int height) {
    const auto blocksFor = [](int pixels) { return size_t((pixels + BlockSide - 1) / BlockSide); };
    return blocksFor(width) * blocksFor(height) * BlockBytes;
  }

  // Without sizes where the bytes are something else, or not whole.
  explicit PackedPicture(std::span<const uint8_t> file);
  PackedPicture(const PackedPicture&) = delete;
  const std::vector<Size>& Sizes() const { return _sizes; }

  // Four bytes a pixel, for cards that do not know the blocks.
  static std::vector<uint8_t> Unpack(const Size& size);

 private:
  std::vector<uint8_t> _blocks;
  std::vector<Size> _sizes;
};
}  // namespace engine
