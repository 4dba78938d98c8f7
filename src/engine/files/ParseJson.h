#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string_view>

namespace engine {
// Parses text from outside. What is nested deeper than a hundred levels is left out: copying or writing it is
// recursive, and a stack overflow cannot be caught. If the text is no JSON, the result is discarded (`is_discarded`),
// or with `throws` an exception is thrown.
nlohmann::ordered_json ParseJson(std::string_view text, bool throws = false);
}  // namespace engine
