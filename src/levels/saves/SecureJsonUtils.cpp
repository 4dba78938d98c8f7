#include "levels/saves/SecureJsonUtils.h"

#include <openssl/evp.h>

#include "engine/core/Base64.h"
#include "foundation/app/Settings.h"
#include "foundation/helpers/Gzip.h"

namespace game {
namespace {
constexpr size_t KeySize = 16, MostBytes = 4 << 20;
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
  const auto locked = Crypt(ToBase64(Gzip::Compress(json)), true);
  return locked ? std::optional(ToBase64(*locked)) : std::nullopt;
}
std::optional<std::string> SecureJsonUtils::Unprotect(std::string_view stored) {
  const auto locked = FromBase64(stored);
  const auto packed = locked ? Crypt(*locked, false) : std::nullopt;
  const auto bytes = packed ? FromBase64(*packed) : std::nullopt;
  return bytes ? Gzip::Decompress(*bytes, MostBytes) : std::nullopt;
}
}  // namespace game
