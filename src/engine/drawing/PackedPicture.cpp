#include "engine/drawing/PackedPicture.h"

#define ASTCENC_DYNAMIC_LIBRARY  // as Debian has it
#include <astcenc.h>

#include <algorithm>
#include <thread>

#include "engine/core/Log.h"

namespace engine {
bool PackedPicture::ReadSize(std::span<const uint8_t> head, int& width, int& height) {
  if (head.size() < HeaderBytes || !std::ranges::equal(head.first(std::size(Mark)), Mark)) return false;
  const auto number = [&head](size_t at) { return head[at] | head[at + 1] << 8 | head[at + 2] << 16; };
  width = number(7);
  height = number(10);
  constexpr int most = 16384;  // no graphics card takes more
  return std::clamp(width, 1, most) == width && std::clamp(height, 1, most) == height;
}

std::vector<PackedPicture::Size> PackedPicture::Read(std::span<const uint8_t> bytes) {
  std::vector<Size> sizes;
  while (!bytes.empty()) {
    Size size{};
    if (!ReadSize(bytes, size.Width, size.Height)) return {};
    const size_t length = size_t(BlocksFor(size.Width)) * size_t(BlocksFor(size.Height)) * BlockBytes;
    if (bytes.size() - HeaderBytes < length) return {};
    size.Blocks = bytes.subspan(HeaderBytes, length);
    bytes = bytes.subspan(HeaderBytes + length);
    if (!sizes.empty() &&
        (size.Width != std::max(sizes.back().Width / 2, 1) || size.Height != std::max(sizes.back().Height / 2, 1)))
      return {};
    sizes.push_back(size);
  }
  return sizes;
}

std::vector<uint8_t> PackedPicture::Unpack(const Size& size) {
  const unsigned threads = std::max(std::thread::hardware_concurrency(), 1u);
  static astcenc_context* const context = [threads] {
    astcenc_config config{};
    astcenc_context* made = nullptr;
    astcenc_config_init(ASTCENC_PRF_LDR, BlockSide, BlockSide, 1, ASTCENC_PRE_FAST, ASTCENC_FLG_DECOMPRESS_ONLY,
                        &config);
    if (const auto error = astcenc_context_alloc(&config, threads, &made))
      Log::Error("cannot unpack pictures: {}", astcenc_get_error_string(error));
    return made;
  }();
  std::vector<uint8_t> pixels(size_t(size.Width) * size_t(size.Height) * 4);
  if (!context) return pixels;
  void* layers[] = {pixels.data()};
  astcenc_image image{unsigned(size.Width), unsigned(size.Height), 1, ASTCENC_TYPE_U8, layers};
  constexpr astcenc_swizzle asItIs{ASTCENC_SWZ_R, ASTCENC_SWZ_G, ASTCENC_SWZ_B, ASTCENC_SWZ_A};
  {
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < threads; ++i)
      workers.emplace_back(
          [&, i] { astcenc_decompress_image(context, size.Blocks.data(), size.Blocks.size(), &image, &asItIs, i); });
  }
  astcenc_decompress_reset(context);
  return pixels;
}
}  // namespace engine
