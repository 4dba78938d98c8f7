#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game {
// Texts in the form of .gz files.
class Gzip {
 public:
  enum class Effort { Fast, Most };
  static std::string Compress(std::string_view text, Effort effort = Effort::Most);
  // Nothing if the data is damaged, or would unpack to more than `mostBytes`: a small hostile text may unpack to any
  // size.
  static std::optional<std::string> Decompress(std::string_view packed, size_t mostBytes);
};
}  // namespace game
