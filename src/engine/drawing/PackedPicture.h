#pragma once
#include <cstdint>
#include <span>
#include <vector>

namespace engine {
// A page of an atlas as graphics cards take it: colours multiplied by their alpha, in blocks of 6 by 6 pixels, each of
// which takes 16 bytes in place of 144. First it is as large as the page, then halved and halved again, for what is
// drawn smaller: the gaps on a page are wide enough for two halvings. Each size is a picture file (.astc) of its own,
// and they stand one after another.
class PackedPicture {
 public:
  static constexpr int BlockSide = 6, BlockBytes = 16, HeaderBytes = 16;
  static constexpr uint8_t Mark[] = {0x13, 0xAB, 0xA1, 0x5C, BlockSide, BlockSide, 1};

  struct Size {
    int Width, Height;
    std::span<const uint8_t> Blocks;
  };
  // Of the first one, which stands in the first bytes. False where these are something else.
  static bool ReadSize(std::span<const uint8_t> head, int& width, int& height);
  // Empty where the bytes are something else, or not whole.
  static std::vector<Size> Read(std::span<const uint8_t> bytes);
  static int BlocksFor(int pixels) { return (pixels + BlockSide - 1) / BlockSide; }

  // Four bytes a pixel, for cards that do not know the blocks.
  static std::vector<uint8_t> Unpack(const Size& size);
};
}  // namespace engine
