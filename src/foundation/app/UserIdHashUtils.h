#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {
// Players see their id as a code of seven characters. It hides how many players there are, and is no secret.
class UserIdHashUtils {
 public:
  // Nothing for ids below 1 or with more than ten digits.
  static std::optional<std::string> TryEncode(int64_t userId);
  // Nothing if the text is no player's code.
  static std::optional<int64_t> TryDecode(std::string_view code);
};
}  // namespace game
