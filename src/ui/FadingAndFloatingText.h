#pragma once
#include "engine/drawing/Sorting.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
// A short message that rises from where something happened and fades. One object shows one message at a time.
class FadingAndFloatingText : public Component {
 public:
  void Enabled() override;
  void Destroyed() override { _sequence.Kill(); }

  void SetText(const std::string& text);
  void SetSortingLayer(SortingLayer layer);
  // Where the next message starts.
  void SetPosition(Vec3 origin) { _origin = origin; }

  void DoAnimation(bool useLocalPosition) {
    DoAnimation(_floatDuration, _fadeDuration, _floatAmount, useLocalPosition);
  }
  void DoAnimation(float floatDuration, float fadeDuration, float floatAmount, bool useLocalPosition);
  // Ends the animation and hides the message.
  void KillAnimation();

 private:
  Ref<TextRenderer> _text;
  OptionalRef<TextRenderer> _textShadow;
  OptionalRef<SpriteRenderer> _plate;                                // behind the text, as wide as it needs
  float _floatAmount = 1, _floatDuration = 2, _fadeDuration = 0.5f;  // units, seconds
  Vec3 _origin{0};
  Sequence _sequence;
  FIELDS(Component, _text, _textShadow, _plate, _floatAmount, _floatDuration, _fadeDuration)
};
}  // namespace game
