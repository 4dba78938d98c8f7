/*
 * Turns a page into a compressed file for the graphics card. WritePage multiplies the colours by
 * alpha, packs the page into ASTC blocks, halves it twice and packs each smaller version too. The
 * blocks follow one another from the largest version to the smallest and are compressed together
 * with zstd, behind a head that stays uncompressed.
 */
#include "Pages.h"

#define ASTCENC_DYNAMIC_LIBRARY  // Debian has it as a shared library
#include <astcenc.h>
#include <zstd.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <thread>
#include <vector>

#include "engine/drawing/PackedPicture.h"

using engine::PackedPicture;

namespace {
struct Pixels {
  int Width, Height;
  std::vector<uint8_t> Bytes;
};

// Blending and shrinking are only right for colours that are multiplied by their alpha.
Pixels Multiply(const SDL_Surface& page) {
  Pixels pixels{page.w, page.h, {}};
  for (int y = 0; y < page.h; ++y) {
    // A surface's rows can be longer than their pixels, so they are found by the pitch and copied
    // without the padding.
    const auto* const row = static_cast<const uint8_t*>(page.pixels) + y * page.pitch;
    pixels.Bytes.insert(pixels.Bytes.end(), row, row + page.w * 4);
  }
  for (size_t i = 0; i < pixels.Bytes.size(); i += 4) {
    const unsigned alpha = pixels.Bytes[i + 3];
    // Adding 127 rounds to the nearest: 3 at alpha 150 gives (450 + 127) / 255 = 2, where plain
    // division would give 1. Alpha itself stays as it is.
    for (size_t part = i; part < i + 3; ++part) pixels.Bytes[part] = uint8_t((pixels.Bytes[part] * alpha + 127) / 255);
  }
  return pixels;
}

Pixels Halve(const Pixels& from) {
  // An odd side loses its last row or column, so 5 becomes 2. A side of 1 stays 1, and the limits
  // in `part` then read the same pixel twice.
  Pixels half{std::max(from.Width / 2, 1), std::max(from.Height / 2, 1), {}};
  half.Bytes.reserve(size_t(half.Width) * size_t(half.Height) * 4);
  const auto part = [&from](int x, int y, int part) {
    x = std::min(x, from.Width - 1);
    y = std::min(y, from.Height - 1);
    return int(from.Bytes[(size_t(y) * size_t(from.Width) + size_t(x)) * 4 + size_t(part)]);
  };
  for (int y = 0; y < half.Height; ++y)
    for (int x = 0; x < half.Width; ++x)
      for (int i = 0; i < 4; ++i) {
        const int sum = part(2 * x, 2 * y, i) + part(2 * x + 1, 2 * y, i) + part(2 * x, 2 * y + 1, i) +
                        part(2 * x + 1, 2 * y + 1, i);
        // Rounds to the nearest: 10, 10, 11 and 12 add up to 43, and 45 / 4 gives 11.
        half.Bytes.push_back(uint8_t((sum + 2) / 4));
      }
  return half;
}

std::vector<uint8_t> Pack(Pixels& pixels) {
  const unsigned threads = std::max(std::thread::hardware_concurrency(), 1u);
  astcenc_config config{};
  astcenc_config_init(ASTCENC_PRF_LDR, PackedPicture::BlockSide, PackedPicture::BlockSide, 1, ASTCENC_PRE_MEDIUM, 0,
                      &config);
  astcenc_context* context = nullptr;
  // The context is made for this number of threads; each of them must then call the compression
  // with its own index below it.
  if (const auto error = astcenc_context_alloc(&config, threads, &context))
    throw std::runtime_error(astcenc_get_error_string(error));
  std::vector<uint8_t> blocks(PackedPicture::BlocksLength(pixels.Width, pixels.Height));
  void* layers[] = {pixels.Bytes.data()};
  astcenc_image image{unsigned(pixels.Width), unsigned(pixels.Height), 1, ASTCENC_TYPE_U8, layers};
  constexpr astcenc_swizzle asItIs{ASTCENC_SWZ_R, ASTCENC_SWZ_G, ASTCENC_SWZ_B, ASTCENC_SWZ_A};
  {
    // The end of this block joins the workers, so that the context is not freed and the blocks are
    // not returned while they run.
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < threads; ++i)
      workers.emplace_back(
          [&, i] { astcenc_compress_image(context, &image, &asItIs, blocks.data(), blocks.size(), i); });
  }
  astcenc_context_free(context);
  return blocks;
}
}  // namespace

void WritePage(const SDL_Surface& page, const std::filesystem::path& file) {
  Pixels pixels = Multiply(page);
  std::vector<uint8_t> blocks = Pack(pixels);
  constexpr int halvings = 2;
  for (int i = 0; i < halvings; ++i) {
    pixels = Halve(pixels);
    const std::vector<uint8_t> smaller = Pack(pixels);
    blocks.insert(blocks.end(), smaller.begin(), smaller.end());
  }
  constexpr int effort = 12;
  // Room for the worst case, cut to the real length afterwards.
  std::vector<uint8_t> packed(ZSTD_compressBound(blocks.size()));
  packed.resize(ZSTD_compress(packed.data(), packed.size(), blocks.data(), blocks.size(), effort));
  std::ofstream out(file, std::ios::binary);
  for (const auto& part : {PackedPicture::Head(page.w, page.h), packed})
    out.write(reinterpret_cast<const char*>(part.data()), std::streamsize(part.size()));
  // Flushing brings out write errors that would go unnoticed when the stream closes by itself.
  if (!out.flush()) throw std::runtime_error(file.string() + ": cannot be written");
}
