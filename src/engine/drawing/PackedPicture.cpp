/*
 * Opens packed pages and, where needed, unpacks their blocks into plain pixels. The constructor
 * checks the header, decompresses the rest into one buffer and cuts that into sizes, each half the
 * one before. Unpack then decodes one size on several threads.
 */
#include "engine/drawing/PackedPicture.h"

#define ASTCENC_DYNAMIC_LIBRARY  // Debian has it as a shared library
#include <astcenc.h>
#include <zstd.h>

#include <algorithm>
#include <future>
#include <thread>

#include "engine/core/Log.h"

namespace engine {
bool PackedPicture::ReadSize(std::span<const uint8_t> head, int& width, int& height) {
  if (head.size() < HeaderBytes) return false;
  // The low byte comes first: 0 and 8 give 2048.
  width = head[4] | head[5] << 8;
  height = head[6] | head[7] << 8;
  // The size bytes match by construction, so this compares the mark.
  if (!std::ranges::equal(head.first(HeaderBytes), Head(width, height))) return false;
  constexpr int most = 16384;  // no graphics card takes more
  return std::clamp(width, 1, most) == width && std::clamp(height, 1, most) == height;
}
PackedPicture::PackedPicture(std::span<const uint8_t> file) {
  int width = 0, height = 0;
  if (!ReadSize(file, width, height)) return;
  const auto packed = file.subspan(HeaderBytes);
  const uint64_t length = ZSTD_getFrameContentSize(packed.data(), packed.size());
  // Rounding up to whole blocks sets the upper limit: a page of 6 by 6 needs one block for each of
  // its three sizes. The library's codes for an unknown or broken length are huge numbers and fail
  // here too.
  if (length < BlocksLength(width, height) || length > 3 * BlocksLength(width, height)) return;
  _blocks.resize(length);
  if (ZSTD_decompress(_blocks.data(), length, packed.data(), packed.size()) != length) return;
  for (std::span<const uint8_t> rest = _blocks; !rest.empty();) {
    const size_t next = BlocksLength(width, height);
    // 12 by 12 pixels take 64 bytes, then 6 by 6 and 3 by 3 take 16 each. A remainder too short
    // for the next size discards them all.
    if (next > rest.size()) {
      _sizes.clear();
      return;
    }
    // Points into `_blocks`, which must not change from here on.
    _sizes.push_back({width, height, rest.first(next)});
    rest = rest.subspan(next);
    width = std::max(width / 2, 1);
    height = std::max(height / 2, 1);
  }
}

std::vector<uint8_t> PackedPicture::Unpack(const Size& size) {
  const unsigned threads = std::max(std::thread::hardware_concurrency(), 1u);
  // Made once and kept. It works on one image at a time, so calls must not overlap.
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
  // The pixels are all 0 then, which is transparent.
  if (!context) return pixels;
  void* layers[] = {pixels.data()};
  astcenc_image image{unsigned(size.Width), unsigned(size.Height), 1, ASTCENC_TYPE_U8, layers};
  constexpr astcenc_swizzle asItIs{ASTCENC_SWZ_R, ASTCENC_SWZ_G, ASTCENC_SWZ_B, ASTCENC_SWZ_A};
  {
    std::vector<std::future<void>> workers;  // each waits in its destructor
    for (unsigned i = 0; i < threads; ++i)
      workers.push_back(std::async(std::launch::async, [&, i] {
        astcenc_decompress_image(context, size.Blocks.data(), size.Blocks.size(), &image, &asItIs, i);
      }));
  }
  // The workers have ended with the block above; the context needs this before it can take another
  // image.
  astcenc_decompress_reset(context);
  return pixels;
}
}  // namespace engine
