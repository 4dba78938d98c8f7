/*
 * Wraps OpenSSL's block functions, trimming what they add and checking the text before decoding.
 * The Url variants only swap two characters and the padding, and leave the rest to the plain ones.
 */
#include "engine/core/Base64.h"

#include <openssl/evp.h>

#include <algorithm>
#include <cctype>

namespace engine {
std::string ToBase64(std::string_view bytes) {
  // One more character than the text needs, for the zero that EVP_EncodeBlock writes after it: 5
  // bytes take 9, cut to 8 afterwards.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, 0);
  text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                     reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()))));
  return text;
}
// The library would also accept spaces, and `=` in the middle, so these are refused first.
std::optional<std::string> FromBase64(std::string_view text) {
  const size_t fillers = text.ends_with("==") ? 2 : text.ends_with('=');
  const auto isForeign = [](unsigned char c) { return !(c < 0x80 && std::isalnum(c)) && c != '+' && c != '/'; };
  if (text.size() % 4 != 0 || std::any_of(text.begin(), text.end() - long(fillers), isForeign)) return {};
  std::string bytes(text.size() / 4 * 3, 0);
  EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), reinterpret_cast<const unsigned char*>(text.data()),
                  int(text.size()));
  // The library decodes each filler as zero bits: "TQ==" gives 3 bytes, of which 1 is real.
  bytes.resize(bytes.size() - fillers);
  return bytes;
}

std::string ToBase64Url(std::string_view bytes) {
  std::string text = ToBase64(bytes);
  text.resize(std::min(text.find('='), text.size()));
  std::ranges::replace(text, '+', '-');
  std::ranges::replace(text, '/', '_');
  return text;
}
std::optional<std::string> FromBase64Url(std::string text) {
  if (text.find_first_of("+/=") != text.npos) return {};
  std::ranges::replace(text, '-', '+');
  std::ranges::replace(text, '_', '/');
  // 6 characters get two fillers. 5 get three, which FromBase64 refuses.
  text.resize((text.size() + 3) / 4 * 4, '=');
  return FromBase64(text);
}
}  // namespace engine
