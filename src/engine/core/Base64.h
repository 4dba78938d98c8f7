#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {
// Bytes as a text of letters, digits, + and /.
std::string ToBase64(std::string_view bytes);
// None where the text is no such text.
std::optional<std::string> FromBase64(std::string_view text);
}  // namespace engine
