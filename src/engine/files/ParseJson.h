#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string_view>

namespace engine {
// Reads text from outside. What lies deeper than a hundred levels is left out: all who copy or write it would call
// themselves once for each, and no error is caught when the stack ends.
// Discarded (`is_discarded`) where the text is no JSON, or throws then.
nlohmann::ordered_json ParseJson(std::string_view text, bool throws = false);
}  // namespace engine
