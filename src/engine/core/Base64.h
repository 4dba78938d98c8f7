#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {
// Encodes bytes in Base64.
std::string ToBase64(std::string_view bytes);
// Decodes such a text. Returns nothing when it is not valid.
std::optional<std::string> FromBase64(std::string_view text);
}  // namespace engine
