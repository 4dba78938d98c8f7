/*
 * Plays one message as a single sequence: the object grows from a small scale at the stored
 * origin, rises, waits, fades together with its shadow and plate, and switches itself off.
 * Enabling the object starts this with the default values. Text and origin have to be set before,
 * since the start reads the origin and measures the text for the plate.
 */
#include "ui/FadingAndFloatingText.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"

namespace game {
COMPONENT(FadingAndFloatingText);

namespace {
constexpr float StartScale = 0.1f, GrowTime = 0.1f;
constexpr float PlateMargin = 0.5f;
constexpr Colour ShadowColour{0, 0, 0, 150 / 255.f};
}  // namespace

void FadingAndFloatingText::Enabled() {
  DoAnimation(false);
}

void FadingAndFloatingText::SetText(const std::string& text) {
  _text->SetText(text);
  if (_textShadow) _textShadow->SetText(text);
}
void FadingAndFloatingText::SetSortingLayer(SortingLayer layer) {
  _text->SetLayer(layer);
  if (_textShadow) _textShadow->SetLayer(layer);
  if (_plate) _plate->SetLayer(layer);
}

void FadingAndFloatingText::DoAnimation(float floatDuration, float fadeDuration, float floatAmount,
                                        bool useLocalPosition) {
  SceneObject& object = Object();
  object.SetActive(true);
  useLocalPosition ? object.SetLocalPosition(_origin) : object.SetPosition(_origin);
  object.SetLocalScale(StartScale);
  _text->SetAlpha(1);

  const auto rise = useLocalPosition ? Tween::MoveLocalTo(object, Axis::Y, _origin.y + floatAmount, floatDuration)
                                     : Tween::MoveTo(object, Axis::Y, _origin.y + floatAmount, floatDuration);
  // With the default 2 and 0.5 seconds the rise ends at 2, the fade begins at 2.5 and the message
  // is gone at 3.
  const float fadeStart = floatDuration + fadeDuration;
  _sequence.Kill();
  _sequence = Sequence::Create(this)
                  .Insert(0, Tween::ScaleTo(object, 1, GrowTime).SetEase(Ease::OutSine))
                  .Insert(0, rise)
                  .Insert(fadeStart, Tween::FadeTo(*_text, 0, fadeDuration))
                  .OnComplete({this, [this] { Object().SetActive(false); }});
  if (_plate) {
    // An ink width of 3 gives a plate 4 wide; the height stays.
    _plate->SetSize({_text->Layout().Ink.Width + 2 * PlateMargin, _plate->Size().y});
    _plate->SetAlpha(1);
    _sequence.Insert(fadeStart, Tween::FadeTo(*_plate, 0, fadeDuration));
  }
  if (!_textShadow) return;
  // Also brings back the alpha that the last fade took to 0.
  _textShadow->SetColour(ShadowColour);
  _sequence.Insert(fadeStart, Tween::FadeTo(*_textShadow, 0, fadeDuration));
}
void FadingAndFloatingText::KillAnimation() {
  // Complete and not Kill, because OnComplete is what hides the object.
  _sequence.Complete();
}
}  // namespace game
