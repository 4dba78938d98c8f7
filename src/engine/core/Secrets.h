#pragma once
#include <string>
#include <string_view>

namespace engine {
// Random bytes that nobody can guess, for keys and ids. Where numbers only have to look random, use Random.
std::string RandomBytes(size_t count);
// The 32 bytes of SHA-256.
std::string Sha256(std::string_view bytes);
}  // namespace engine
