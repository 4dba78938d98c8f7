#pragma once
#include <string>
#include <string_view>

namespace engine {
// Bytes that nobody can guess, as for keys and ids. For all that only has to look random there is Random.
std::string RandomBytes(size_t count);
// The 32 bytes of SHA-256.
std::string Sha256(std::string_view bytes);
}  // namespace engine
