/*
 * Turns named texts into the form that web addresses carry and back, where the reader cuts at "&"
 * and "=" before it unescapes, so that an escaped sign inside a value never splits a field.
 */
#include "engine/web/WebAddress.h"

#include <fmt/format.h>

#include <cctype>
#include <charconv>

namespace engine {
std::string EscapeUri(std::string_view text) {
  std::string escaped;
  for (const unsigned char letter : text) {
    // isalnum is asked only below 0x80, so that the bytes of UTF-8 letters are escaped under any
    // locale.
    const bool isPlain = (letter < 0x80 && std::isalnum(letter)) ||
                         std::string_view("-._~").find(char(letter)) != std::string_view::npos;
    escaped += isPlain ? std::string(1, char(letter)) : fmt::format("%{:02X}", letter);
  }
  return escaped;
}
static std::string Unescape(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    unsigned char letter = 0;
    const char *const digits = text.data() + i + 1, *const end = digits + 2;
    // Needs two characters after the "%": "%41" becomes "A", while "%4" at the end or "%zz" stays
    // as it is.
    if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, end, letter, 16).ptr == end) {
      plain += char(letter);
      i += 2;
    } else {
      plain += text[i] == '+' ? ' ' : text[i];
    }
  }
  return plain;
}

std::string WriteUriFields(std::initializer_list<std::pair<std::string_view, std::string_view>> fields) {
  std::string text;
  for (const auto& [name, value] : fields)
    text.append(text.empty() ? "" : "&").append(name).append("=").append(EscapeUri(value));
  return text;
}
std::optional<UriFields> ReadUriFields(std::string_view text) {
  UriFields fields;
  while (!text.empty()) {
    const size_t end = std::min(text.find('&'), text.size());
    const std::string_view field = text.substr(0, end);
    // The last field has no "&" behind it, so end + 1 would pass the end of the text.
    text.remove_prefix(std::min(end + 1, text.size()));
    const size_t middle = std::min(field.find('='), field.size());
    const std::string_view value = field.substr(std::min(middle + 1, field.size()));
    if (!fields.try_emplace(Unescape(field.substr(0, middle)), Unescape(value)).second) return {};
  }
  return fields;
}
}  // namespace engine
