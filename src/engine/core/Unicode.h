#pragma once
#include <string>
#include <string_view>

namespace engine {
// The characters of a text in UTF-8. Invalid bytes become U+FFFD.
std::u32string ToCharacters(std::string_view text);
// Takes the next one off the front of a text that is not empty.
char32_t TakeCharacter(std::string_view& text);
std::string ToText(std::u32string_view characters);
}  // namespace engine
