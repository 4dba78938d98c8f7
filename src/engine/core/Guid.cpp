#include "engine/core/Guid.h"

#include <openssl/rand.h>

#include "engine/core/Log.h"

namespace engine {
std::string NewGuid() {
  unsigned char bytes[16];
  Assert(RAND_bytes(bytes, sizeof bytes) == 1, "no random bytes");
  bytes[6] = 0x40 | (bytes[6] & 0x0F);  // a random one, by the rules for such ids
  bytes[8] = 0x80 | (bytes[8] & 0x3F);
  std::string text;
  for (size_t i = 0; i < sizeof bytes; ++i) {
    if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
    text += fmt::format("{:02x}", bytes[i]);
  }
  return text;
}
}  // namespace engine
