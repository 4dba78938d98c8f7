#include "levels/saves/SecureJsonUtils.h"

#include <openssl/evp.h>
#include <zlib.h>

#include "engine/core/Base64.h"
#include "foundation/app/Settings.h"

namespace game {
namespace {
constexpr size_t KeySize = 16, MostBytes = 4 << 20;  // a hostile text may claim to hold any number
constexpr int GzipForm = 15 + 16;                    // the largest window, with the head and tail of a .gz file
constexpr unsigned char InitialVector[16] = {};

struct SaveSettings : Record {
  std::string Key;
  FIELDS(Record, Key)
};

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}

std::string Compress(std::string_view text) {
  z_stream stream{};
  Assert(deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, GzipForm, 8, Z_DEFAULT_STRATEGY) == Z_OK,
         "nothing can be packed");
  std::string packed(deflateBound(&stream, text.size()), 0);
  stream.next_in = const_cast<unsigned char*>(Bytes(text));
  stream.avail_in = unsigned(text.size());
  stream.next_out = Bytes(packed);
  stream.avail_out = unsigned(packed.size());
  deflate(&stream, Z_FINISH);  // there is room for all
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}
std::optional<std::string> Decompress(std::string_view packed) {
  z_stream stream{};
  if (inflateInit2(&stream, GzipForm) != Z_OK) return {};
  stream.next_in = const_cast<unsigned char*>(Bytes(packed));
  stream.avail_in = unsigned(packed.size());
  std::string text;
  int state = Z_OK;
  while (state == Z_OK && text.size() < MostBytes) {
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

// AES-128 in CBC mode; one call of the library for either way.
std::optional<std::string> Crypt(std::string_view text, bool encrypts) {
  const std::string key = Settings::Section<SaveSettings>("Saves").Key;
  if (key.empty()) return {};
  Assert(key.size() == KeySize, "the key of saved levels has 16 signs");
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                EVP_CIPHER_CTX_free);
  std::string result(text.size() + EVP_MAX_BLOCK_LENGTH, 0);
  int size = 0, rest = 0;
  const bool done = EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, Bytes(std::string_view(key)),
                                      InitialVector, encrypts) == 1 &&
                    EVP_CipherUpdate(context.get(), Bytes(result), &size, Bytes(text), int(text.size())) == 1 &&
                    EVP_CipherFinal_ex(context.get(), Bytes(result) + size, &rest) == 1;
  if (!done) return {};
  result.resize(size_t(size + rest));
  return result;
}
}  // namespace

std::optional<std::string> SecureJsonUtils::Protect(std::string_view json) {
  const auto locked = Crypt(ToBase64(Compress(json)), true);
  return locked ? std::optional(ToBase64(*locked)) : std::nullopt;
}
std::optional<std::string> SecureJsonUtils::Unprotect(std::string_view stored) {
  const auto locked = FromBase64(stored);
  const auto packed = locked ? Crypt(*locked, false) : std::nullopt;
  const auto bytes = packed ? FromBase64(*packed) : std::nullopt;
  return bytes ? Decompress(*bytes) : std::nullopt;
}
}  // namespace game
