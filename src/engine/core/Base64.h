#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {
// Encodes bytes in Base64.
std::string ToBase64(std::string_view bytes);
// Decodes such a text. Returns nothing when it is not valid.
std::optional<std::string> FromBase64(std::string_view text);

// The same in characters that can stand in links and file names, and without padding.
std::string ToBase64Url(std::string_view bytes);
std::optional<std::string> FromBase64Url(std::string text);
}  // namespace engine
