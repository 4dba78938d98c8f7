#pragma once
#include <string>
#include <string_view>

namespace game {
// Makes a text of another player fit for one line or label. Only the game in which it was typed has checked it.
class ForeignText {
 public:
  static constexpr size_t Name = 15, TeamDescription = 50, ChatMessage = 100;
  // At most `most` UTF-16 units of the text, without line breaks and control characters.
  static std::string Shown(std::string_view text, size_t most);
};
}  // namespace game
