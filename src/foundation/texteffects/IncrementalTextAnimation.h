#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "engine/tweens/Tween.h"
#include "foundation/Namespace.h"

namespace engine {
class TextRenderer;
}

namespace game {
// Counts a number in a text up or down, with a little jump at each step that is seen.
class IncrementalTextAnimation : public Component {
 public:
  // `textTemplate` has the number at {0}.
  void Initialize(int value, std::string textTemplate);
  // Stops a running count without calling its callback, and goes on from the number that is shown.
  void PlayTextAnimation(int finalValue, Callback<> onComplete = {});
  void Destroyed() override { _sequence.Kill(); }

 private:
  void SetText();
  void Step(float share, int from, int to);

  Ref<TextRenderer> _text;
  float _scaleValue = 1.1f, _scaleDuration = 0.03f, _incrementDuration = 0.75f;
  Curve _incrementCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}};
  OptionalRef<SceneObject> _particle;  // switched on at the end

  Tween _sequence, _jump;
  int _currentValue = 0;
  float _lastShare = 0;
  std::string _textTemplate = "{0}";
  FIELDS(Component, _text, _scaleValue, _scaleDuration, _incrementDuration, _incrementCurve, _particle)
};
}  // namespace game
