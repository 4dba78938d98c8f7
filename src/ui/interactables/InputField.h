#pragma once
#include "ui/interactables/InteractableObject.h"

namespace engine {
class Renderer;
class TextRenderer;
}  // namespace engine

namespace game {
// A place to write in. A tap opens the keyboard; a tap beside it, the back key or Enter puts the keyboard away.
class InputField final : public InteractableObject {
 public:
  void Created() override;
  void Disabled() override;
  int GetOrder() const override;

  // The text as it was typed, before emoji are replaced.
  const std::string& Text() const { return _value; }
  // If the player is writing, he goes on with this text.
  void SetText(const std::string& text);
  // Does the same as a tap behind the last character.
  void Focus();
  bool IsWriting() const { return _isWriting; }
  Event<> OnTextChanged, OnWritingEnded;
  Event<> OnSubmitted;  // by Enter, after OnWritingEnded; not when the player has tapped elsewhere

 private:
  void StartWriting();
  void StopWriting();
  void TakeOver();
  void Show(const std::string& text);
  void PlaceCaret(size_t caret);
  size_t CaretAt(Vec2 point) const;
  Routine Blink();

  Ref<Renderer> _background;
  Ref<TextRenderer> _text;
  Ref<SceneObject> _hint, _caret;  // the caret is a child of the text
  int _maximumLength = 0;          // in UTF-16 units; 0 means no limit
  bool _hasLines = false;

  std::string _value;
  bool _isWriting = false;
  RoutineHandle _blinking;
  Subscription _touched;
  FIELDS(InteractableObject, _background, _text, _hint, _caret, _maximumLength, _hasLines)
};
}  // namespace game
