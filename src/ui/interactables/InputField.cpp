/*
 * Edits a text through the device keyboard and draws the text and a blinking caret itself.
 * StartWriting opens the keyboard with the present value; TakeOver then copies each reported
 * change into _value and draws it, until StopWriting ends the session. The caret is counted in
 * typed characters for the keyboard and in drawn ones for the layout, so ShownLength is needed to
 * get from one to the other.
 */
#include "ui/interactables/InputField.h"

#include "engine/core/Unicode.h"
#include "engine/device/Keyboard.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/EmojiUtils.h"
#include "ui/input/InputListener.h"

namespace game {
COMPONENT(InputField);

namespace {
// Emoji are drawn as characters of our own, of which one may stand for several that were typed.
size_t ShownLength(std::u32string_view typed) {
  return ToCharacters(EmojiUtils::ParseEmojis(ToText(typed))).size();
}
}  // namespace

void InputField::Created() {
  InteractableObject::Created();
  _caret->SetActive(false);
  OnTouchEnded = {this, [this](Vec2 touch) {
    if (!CanBeTouched() || IsInputLocked()) return;
    StartWriting();
    Keyboard::Instance().SetCaret(CaretAt(touch));
  }};
}
int InputField::GetOrder() const {
  return RenderOrder(_background->Layer(), _background->Order());
}

void InputField::SetText(const std::string& text) {
  // While the player writes, the keyboard holds the text; a value set only here would be lost at
  // the next TakeOver.
  if (_isWriting) return Keyboard::Instance().SetText(text);
  _value = text;
  Show(text);
}
void InputField::Show(const std::string& text) {
  _text->SetText(EmojiUtils::ParseEmojis(text));
  _hint->SetActive(text.empty());
}

void InputField::Focus() {
  StartWriting();
  Keyboard::Instance().SetCaret(Keyboard::Instance().Text().size());
}
void InputField::StartWriting() {
  if (_isWriting) return;
  const Rect room = Object().GetOrAdd<RectFrame>().LocalRect();
  const Vec2 low = Camera::Main()->WorldToScreen(Object().ToWorld(Vec3(room.X, room.Y, 0)));
  const Vec2 high = Camera::Main()->WorldToScreen(Object().ToWorld(Vec3(room.Right(), room.Top(), 0)));
  Keyboard::Instance().Open(_value, {.MaximumLength = size_t(_maximumLength),
                                     .HasLines = _hasLines,
                                     .Place = {low.x, low.y, high.x - low.x, high.y - low.y},
                                     .OnChanged = {this, [this] { TakeOver(); }},
                                     .OnClosed = {this, [this] { StopWriting(); }},
                                     .OnEntered = {this, [this] { OnSubmitted(); }}});
  _isWriting = true;
  _touched = InputListener::Instance().TouchStarted.Subscribe({this, [this](Vec3 point) {
    const auto& frame = Object().GetOrAdd<RectFrame>();
    if (!frame.LocalRect().Contains(Object().ToLocal(point))) Keyboard::Instance().Close();
  }});
}
void InputField::Disabled() {
  InteractableObject::Disabled();
  StopWriting();
}
void InputField::StopWriting() {
  // Clearing the flag first makes a second call return at once, such as one through OnClosed when
  // the keyboard is closed below.
  if (!std::exchange(_isWriting, false)) return;
  _touched.End();
  _blinking.Stop();
  Keyboard::Instance().Close();
  if (!_text || !_caret) return;  // the whole field is being destroyed
  _caret->SetActive(false);
  Show(_value);
  OnWritingEnded();
}

void InputField::TakeOver() {
  const Keyboard& keyboard = Keyboard::Instance();
  const std::u32string shown = keyboard.ShownText();
  Show(ToText(shown));
  // The keyboard's caret counts characters before emoji are replaced, PlaceCaret those after it.
  PlaceCaret(ShownLength(std::u32string_view(shown).substr(0, keyboard.Caret())));
  // Blinking starts anew, so the caret shows after a change instead of staying in its hidden half.
  _blinking.Stop();
  _blinking = Start(Blink());
  // exchange returns the old text, and the comparison then reads the new one, so a call that
  // leaves the text as it was raises no event.
  if (std::exchange(_value, keyboard.Text()) != _value) OnTextChanged();
}
Routine InputField::Blink() {
  for (;; co_await Seconds(0.5)) {
    _caret->SetActive(true);
    co_await Seconds(0.5);
    _caret->SetActive(false);
  }
}

// Puts the caret before that character. Behind the last one, it stands where the next typed character would begin.
void InputField::PlaceCaret(size_t caret) {
  TextLayout layout = _text->Layout();
  // The bar is measured but not shown. For "ab" and caret 2 the layout ends at index 1, while
  // "ab|" has a character at 2, whose origin is the place wanted.
  if (caret >= layout.Characters.size()) layout = _text->LayoutOf(_text->Text() + "|");
  const TextCharacter& next = layout.Characters.at(std::min(caret, layout.Characters.size() - 1));
  const float height = next.Ascender - next.Descender;
  _caret->SetLocalPosition({next.Origin, (next.Ascender + next.Descender) / 2, 0});
  _caret->SetLocalScale({height * 0.07f, height, 1});
}
size_t InputField::CaretAt(Vec2 point) const {
  const Vec2 touch = _text->Object().ToLocal(Vec3(point, 0));
  const TextLayout& layout = _text->Layout();
  size_t shown = 0;
  for (; shown < layout.Characters.size(); ++shown) {
    const TextCharacter& character = layout.Characters[shown];
    // A touch below the last line still counts as being on it.
    const bool isLastLine = character.Line + 1 == int(layout.Lines.size());
    if (touch.y < character.Descender && !isLastLine) continue;  // the touch is on a line further down
    // Stopping at a line break keeps the caret on the touched line instead of moving it to the
    // next.
    if (touch.x < (character.Origin + character.Advance) / 2 || character.Character == U'\n') break;
  }
  // `shown` counts drawn characters, so the typed beginning grows until its drawn length reaches
  // that number.
  const std::u32string typed = ToCharacters(_value);
  size_t caret = 0;
  while (caret < typed.size() && ShownLength(std::u32string_view(typed).substr(0, caret)) < shown) ++caret;
  return caret;
}
}  // namespace game
