#include "foundation/helpers/Gzip.h"

#include <zlib.h>

#include "engine/core/Log.h"
#include "foundation/Namespace.h"

namespace game {
namespace {
constexpr int GzipForm = 15 + 16;  // the largest window, with the head and tail of a .gz file

Bytef* Bytes(std::string_view text) {
  return const_cast<Bytef*>(reinterpret_cast<const Bytef*>(text.data()));
}
}  // namespace

std::string Gzip::Compress(std::string_view text, Effort effort) {
  z_stream stream{};
  const int level = effort == Effort::Most ? Z_BEST_COMPRESSION : Z_BEST_SPEED;
  Assert(deflateInit2(&stream, level, Z_DEFLATED, GzipForm, 8, Z_DEFAULT_STRATEGY) == Z_OK, "nothing can be packed");
  std::string packed(deflateBound(&stream, text.size()), 0);
  stream.next_in = Bytes(text);
  stream.avail_in = unsigned(text.size());
  stream.next_out = Bytes(packed);
  stream.avail_out = unsigned(packed.size());
  deflate(&stream, Z_FINISH);  // there is room for all
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

std::optional<std::string> Gzip::Decompress(std::string_view packed, size_t mostBytes) {
  z_stream stream{};
  if (inflateInit2(&stream, GzipForm) != Z_OK) return {};
  stream.next_in = Bytes(packed);
  stream.avail_in = unsigned(packed.size());
  std::string text;
  int state = Z_OK;
  while (state == Z_OK && text.size() < mostBytes) {
    constexpr size_t step = 1 << 16;
    text.resize(text.size() + step);
    stream.next_out = Bytes(text) + text.size() - step;
    stream.avail_out = step;
    state = inflate(&stream, Z_NO_FLUSH);
    text.resize(text.size() - stream.avail_out);
  }
  inflateEnd(&stream);
  return state == Z_STREAM_END ? std::optional(std::move(text)) : std::nullopt;
}
}  // namespace game
