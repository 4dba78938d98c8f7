/*
 * Keeps values in a vector whose front is the top, and converts them from and to a text of digits.
 */
#include "foundation/containers/UniqueCharacterStack.h"

#include <algorithm>
#include <stdexcept>

namespace game {
UniqueCharacterStack::UniqueCharacterStack(std::string_view digits) {
  for (const char digit : digits) {
    if (digit < '0' || digit > '9') throw std::runtime_error("not a text of digits: " + std::string(digits));
    _stack.push_back(digit - '0');
  }
}
void UniqueCharacterStack::Push(int value) {
  // The old place is erased before the value goes to the front: pushing 2 on 3, 1, 2 gives 2, 3,
  // 1.
  if (const auto known = std::ranges::find(_stack, value); known != _stack.end()) _stack.erase(known);
  _stack.insert(_stack.begin(), value);
}
int UniqueCharacterStack::Pop() {
  // An empty stack gives 0 here, just as a stored 0 does, so callers cannot tell the two apart.
  const int top = Top();
  if (!_stack.empty()) _stack.erase(_stack.begin());
  return top;
}
int UniqueCharacterStack::Top() const {
  return _stack.empty() ? 0 : _stack.front();
}
std::string UniqueCharacterStack::ToString() const {
  std::string text;
  for (const int value : _stack) text += std::to_string(value);
  return text;
}
}  // namespace game
