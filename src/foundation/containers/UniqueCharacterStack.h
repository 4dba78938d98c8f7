#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game {
// A stack in which each value stands once: pushing one that is there brings it to the top. It can be kept as a text of
// digits, the top first.
class UniqueCharacterStack {
 public:
  // Fails if a character is no digit.
  explicit UniqueCharacterStack(std::string_view digits);
  void Push(int value);
  // 0 when it is empty.
  int Pop();
  int Top() const;
  std::string ToString() const;

 private:
  std::vector<int> _stack;  // the top first
};
}  // namespace game
