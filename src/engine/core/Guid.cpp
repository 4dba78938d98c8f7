/*
 * Writes 16 random bytes as lowercase hex digits in five groups.
 */
#include "engine/core/Guid.h"

#include <fmt/format.h>

#include "engine/core/Secrets.h"

namespace engine {
std::string NewGuid() {
  std::string bytes = RandomBytes(16);
  bytes[6] = char(0x40 | (bytes[6] & 0x0F));  // marks it as a random one (version 4)
  // Sets the top two bits to 10, so this group starts with 8, 9, a or b.
  bytes[8] = char(0x80 | (bytes[8] & 0x3F));
  std::string text;
  for (size_t i = 0; i < bytes.size(); ++i) {
    if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
    text += fmt::format("{:02x}", uint8_t(bytes[i]));
  }
  return text;
}
}  // namespace engine
