#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {
// Lists as compact JSON texts: ["a","b"]. They are kept in preferences and databases, and come from the server.
class JsonUtils {
 public:
  static std::string ConvertToJson(const std::vector<std::string>& list);
  static std::string ConvertToJson(const std::vector<int64_t>& list);
  // The elements as texts, a null as an empty one. Nothing if the text is no list; an empty text is an empty list.
  static std::optional<std::vector<std::string>> ParseJson(std::string_view text);
  static std::optional<std::vector<int64_t>> ParseJsonNumbers(std::string_view text);
};
}  // namespace game
