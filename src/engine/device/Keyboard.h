#pragma once
#include <string>
#include <string_view>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/core/Single.h"

namespace engine {
// The system's keyboard, which writes into one text at a time. A phone shows it over the lower part of the screen, a
// desktop has it on the table.
class Keyboard : public Single<Keyboard> {
 public:
  struct Rules {
    size_t MaximumLength = 0;   // in UTF-16 units, as servers count; 0 means no limit
    bool HasLines = false;      // Enter begins a new line in place of ending the writing
    Rect Place{};               // of the text on the screen, in pixels, so that the keyboard does not hide it
    Callback<> OnChanged = {};  // the text has changed, or the caret has moved
    Callback<> OnClosed = {};
    Callback<> OnEntered = {};  // Enter has ended the writing; after OnClosed
  };
  // Begins to write into this text. Writing into an earlier text ends.
  void Open(std::string_view text, Rules rules);
  // The back key does the same.
  void Close();
  bool IsOpen() const { return _isOpen; }
  const Rect& Place() const { return _rules.Place; }

  std::string Text() const;
  // Puts another text in place of what was typed. What stood behind the caret stays behind it.
  void SetText(std::string_view text);
  // The text together with the characters that are still being composed from several keys, as in Japanese.
  std::u32string ShownText() const;
  // The number of characters of the shown text before the caret.
  size_t Caret() const { return _caret + _composed.size(); }
  void SetCaret(size_t caret);

  // Called for the keys of the player, and by tests.
  void Type(std::string_view text);
  void Compose(std::string_view text);
  enum class EditKey { Erase, Delete, Left, Right, Start, End, Enter };
  void Press(EditKey key);

 private:
  void Change();

  bool _isOpen = false;
  Rules _rules;
  std::u32string _text, _composed;
  size_t _caret = 0;
};
}  // namespace engine
