#include "engine/device/Keyboard.h"

#include <algorithm>

#include "engine/core/Unicode.h"

namespace engine {
namespace {
size_t UnitsOf(char32_t character) {
  return character > 0xFFFF ? 2 : 1;
}
}  // namespace

void Keyboard::Open(std::string_view text, Rules rules) {
  Close();
  _isOpen = true;
  _rules = std::move(rules);
  _text = ToCharacters(text);
  _caret = _text.size();
}
void Keyboard::Close() {
  if (!std::exchange(_isOpen, false)) return;
  _composed.clear();
  std::exchange(_rules, {}).OnClosed();
}

std::string Keyboard::Text() const {
  return ToText(_text);
}
void Keyboard::SetText(std::string_view text) {
  const size_t behind = _text.size() - _caret;
  _text = ToCharacters(text);
  _caret = _text.size() - std::min(behind, _text.size());
  Change();
}
std::u32string Keyboard::ShownText() const {
  std::u32string shown = _text;
  return shown.insert(_caret, _composed);
}
void Keyboard::SetCaret(size_t caret) {
  _caret = std::min(caret, _text.size());
  Change();
}
void Keyboard::Change() {
  const Callback<> onChanged = _rules.OnChanged;  // a copy, because the callback may close the keyboard
  onChanged();
}

void Keyboard::Type(std::string_view text) {
  if (!_isOpen) return;
  _composed.clear();
  size_t length = 0;
  for (const char32_t character : _text) length += UnitsOf(character);
  for (const char32_t character : ToCharacters(text)) {
    const bool isLine = character == U'\n';
    if (isLine ? !_rules.HasLines : character < U' ' || character == 0x7F) continue;
    length += UnitsOf(character);
    if (_rules.MaximumLength && length > _rules.MaximumLength) break;
    _text.insert(_caret++, 1, character);
  }
  Change();
}
void Keyboard::Compose(std::string_view text) {
  if (!_isOpen) return;
  _composed = ToCharacters(text);
  Change();
}

void Keyboard::Press(EditKey key) {
  if (!_isOpen || !_composed.empty()) return;  // while characters are being composed, the system uses these keys itself
  switch (key) {
    case EditKey::Erase:
      if (_caret > 0) _text.erase(--_caret, 1);
      break;
    case EditKey::Delete:
      if (_caret < _text.size()) _text.erase(_caret, 1);
      break;
    case EditKey::Left:
      if (_caret > 0) --_caret;
      break;
    case EditKey::Right:
      if (_caret < _text.size()) ++_caret;
      break;
    case EditKey::Start:
      _caret = 0;
      break;
    case EditKey::End:
      _caret = _text.size();
      break;
    case EditKey::Enter: {
      if (_rules.HasLines) return Type("\n");
      const Callback<> onEntered = _rules.OnEntered;
      Close();
      return onEntered();
    }
  }
  Change();
}
}  // namespace engine
