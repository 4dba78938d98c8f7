#pragma once
#include <string>
#include <string_view>

namespace engine {
// The characters of a text in UTF-8. Invalid bytes become U+FFFD.
std::u32string ToCharacters(std::string_view text);
// Removes the first character from a text, which must not be empty, and returns it.
char32_t TakeCharacter(std::string_view& text);
std::string ToText(std::u32string_view characters);
}  // namespace engine
