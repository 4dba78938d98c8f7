/*
 * Counts through a tween whose share runs from 0 to 1. Step turns the share into a number and a
 * jump in size. The end callback writes the exact final number, since Step may have left out the
 * last shares.
 */
#include "foundation/texteffects/IncrementalTextAnimation.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "foundation/texts/LocalizationUtils.h"

namespace game {
COMPONENT(IncrementalTextAnimation);

void IncrementalTextAnimation::Initialize(int value, std::string textTemplate) {
  _currentValue = value;
  _textTemplate = std::move(textTemplate);
  SetText();
}
void IncrementalTextAnimation::SetText() {
  _text->SetText(FillPlaces(_textTemplate, {LocalizationUtils::ToGroupedString(_currentValue)}));
}

void IncrementalTextAnimation::PlayTextAnimation(int finalValue, Callback<> onComplete) {
  _sequence.Kill();
  // With the share of a finished count, near 1, Step would skip the whole next count.
  _lastShare = 0;
  const int from = _currentValue;
  const auto end = [=, this] {
    if (_particle) _particle->SetActive(true);
    _currentValue = finalValue;
    SetText();
    onComplete();  // it may begin the next count
  };
  _sequence = Tween::To(this, [] { return 0.f; }, [=, this](float share) { Step(share, from, finalValue); }, 1,
                        _incrementDuration)
                  .SetEase(_incrementCurve)
                  .OnComplete({this, end});
}

// Steps closer together than this would only flicker.
void IncrementalTextAnimation::Step(float share, int from, int to) {
  if (share - _lastShare < 0.07f) return;
  _lastShare = share;
  _jump.Complete();  // back to its own size
  _jump = Tween::ScaleTo(_text->Object(), _scaleValue, _scaleDuration).SetLoops(2, Loop::ThereAndBack);
  // Halves go to the even number: from 10 to 15 at share 0.5, 2.5 becomes 2 and 12 is shown. The
  // difference is taken as double, so it cannot overflow an int.
  _currentValue = from + int(RoundHalfEven((double(to) - from) * double(share)));
  SetText();
}
}  // namespace game
