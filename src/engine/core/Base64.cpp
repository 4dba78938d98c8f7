#include "engine/core/Base64.h"

#include <openssl/evp.h>

namespace engine {
std::string ToBase64(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4 + 1, 0);
  text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                     reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()))));
  return text;
}
std::optional<std::string> FromBase64(std::string_view text) {
  if (text.size() % 4 != 0) return {};
  std::string bytes(text.size() / 4 * 3, 0);
  if (text.empty()) return bytes;
  if (EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                      reinterpret_cast<const unsigned char*>(text.data()), int(text.size())) < 0)
    return {};
  bytes.resize(bytes.size() - size_t(text.ends_with("==") ? 2 : text.ends_with('=')));
  return bytes;
}
}  // namespace engine
