#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {
// Players see their id as a code of seven characters. It hides how many players there are, and is no secret.
class UserIdHashUtils {
 public:
  // For ids from 1 to those of ten digits.
  static std::optional<std::string> TryEncode(int64_t userId);
  // Nothing for a text that is no player's code.
  static std::optional<int64_t> TryDecode(std::string_view code);
};
}  // namespace game
