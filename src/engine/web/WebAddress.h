#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace engine {
// A text as a part of a web address: a blank becomes "%20".
std::string EscapeUri(std::string_view text);

// Named texts as forms and web addresses write them: "name=Ada&age=20".
using UriFields = std::map<std::string, std::string>;
std::string WriteUriFields(std::initializer_list<std::pair<std::string_view, std::string_view>> fields);
// Returns nothing if a name comes twice. Otherwise one of its values could be checked, and the other one used.
std::optional<UriFields> ReadUriFields(std::string_view text);
}  // namespace engine
