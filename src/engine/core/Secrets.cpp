/*
 * Gets random bytes and SHA-256 digests from OpenSSL as raw bytes in a string, and throws through
 * Assert when a call fails.
 */
#include "engine/core/Secrets.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include "engine/core/Log.h"

namespace engine {
static unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}

std::string RandomBytes(size_t count) {
  std::string bytes(count, 0);
  Assert(RAND_bytes(Bytes(bytes), int(count)) == 1, "no random bytes to be had");
  return bytes;
}
std::string Sha256(std::string_view bytes) {
  // Room for the longest digest; the size that EVP_Digest reports then cuts it.
  std::string digest(EVP_MAX_MD_SIZE, 0);
  unsigned size = 0;
  Assert(EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), &size, EVP_sha256(), nullptr) == 1, "no such digest");
  digest.resize(size);
  return digest;
}
}  // namespace engine
