#pragma once
#include <string>
#include <string_view>

namespace game {
// What another player has written, for one line or label of ours. Only the game in which it was typed has checked it.
class ForeignText {
 public:
  static constexpr size_t Name = 15, TeamDescription = 50, ChatMessage = 100;
  // At most so many UTF-16 units of it, without line breaks and control characters.
  static std::string Shown(std::string_view text, size_t most);
};
}  // namespace game
