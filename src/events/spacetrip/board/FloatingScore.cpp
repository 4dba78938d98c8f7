/*
 * Shows points as "+points", lets them grow, rise and fade, and then destroys its own object, so
 * an instance serves for one sequence.
 */
#include "events/spacetrip/board/FloatingScore.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/TypesetterTemplate.h"

namespace game {
COMPONENT(FloatingScore);

void FloatingScore::PlayFloatingSequence(int points, int sortingOffset) {
  constexpr float height = 0.725f, seconds = 0.75f, grow = 0.165f, fade = 0.185f;
  _scoreText->SetText(fmt::format("+{}", points));
  _scoreText->SetOrder(_scoreText->Order() + sortingOffset);
  Object().SetLocalScale(0);
  // The tweens overlap: the fade starts at 0.565 seconds and ends together with the rise at 0.75.
  Sequence::Create(this)
      .Append(Tween::ScaleTo(Object(), 1, grow))
      .Insert(0, Tween::MoveLocalTo(Object(), Axis::Y, height, seconds).SetRelative().SetEase(Ease::OutSine))
      .Insert(seconds - fade, Tween::FadeTo(*_scoreText, 0, fade))
      .OnComplete({this, [this] { Object().Destroy(); }});
}
}  // namespace game
