#include "engine/device/KeyStore.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <memory>

#include "engine/core/Base64.h"
#include "engine/core/Log.h"
#include "engine/core/Secrets.h"

namespace engine {
namespace {
constexpr size_t NonceSize = 12, TagSize = 16;
using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}
}  // namespace

std::string KeyStore::CheckedKey() {
  std::string key = Key();
  Assert(key.size() == KeySize, fmt::format("the key of this device has {} bytes, not {}", key.size(), KeySize));
  return key;
}

// The result is nonce, tag and encrypted text of AES-256-GCM, in Base64.
std::string KeyStore::Seal(std::string_view secret) {
  const std::string nonce = RandomBytes(NonceSize);
  std::string sealed(secret.size(), 0), tag(TagSize, 0);
  const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  int size = 0;
  const bool done = EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(std::string_view(CheckedKey())),
                                       Bytes(std::string_view(nonce))) == 1 &&
                    EVP_EncryptUpdate(context.get(), Bytes(sealed), &size, Bytes(secret), int(secret.size())) == 1 &&
                    EVP_EncryptFinal_ex(context.get(), Bytes(sealed) + size, &size) == 1 &&
                    EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, int(TagSize), tag.data()) == 1;
  Assert(done, "a secret could not be sealed");
  return ToBase64(nonce + tag + sealed);
}

std::optional<std::string> KeyStore::Open(std::string_view sealed) {
  auto bytes = FromBase64(sealed);
  if (!bytes || bytes->size() < NonceSize + TagSize) return {};
  const std::string_view nonce = std::string_view(*bytes).substr(0, NonceSize);
  std::string tag = bytes->substr(NonceSize, TagSize);
  const std::string_view body = std::string_view(*bytes).substr(NonceSize + TagSize);
  std::string secret(body.size(), 0);
  const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  int size = 0;
  const bool done = EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(std::string_view(CheckedKey())),
                                       Bytes(nonce)) == 1 &&
                    EVP_DecryptUpdate(context.get(), Bytes(secret), &size, Bytes(body), int(body.size())) == 1 &&
                    EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, int(TagSize), tag.data()) == 1 &&
                    EVP_DecryptFinal_ex(context.get(), Bytes(secret) + size, &size) == 1;
  return done ? std::optional(std::move(secret)) : std::nullopt;
}
}  // namespace engine
