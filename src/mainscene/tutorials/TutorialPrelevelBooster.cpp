/*
 * Shows the player which booster button to press and waits, in one coroutine, until the button's
 * tutorial callback has set _isUsed.
 */
#include "mainscene/tutorials/TutorialPrelevelBooster.h"

#include "levels/dialogs/PrelevelBoosterButton.h"

namespace game {
TutorialPrelevelBooster::TutorialPrelevelBooster(PrelevelBoosterButton& button, std::string text)
    : _button(&button), _text(std::move(text)) {}

Routine TutorialPrelevelBooster::Start() {
  constexpr float z = 25;  // in front of the dialogs
  SetTouchesOff(true);
  co_await Seconds(0.6);
  SetTouchesOff(false);
  // Touches are already on again here, so leaving early does not lock the player out.
  if (!_button) co_return;
  const Vec3 place = _button->Object().Position();
  Lift(_button->Object());
  auto& dark = InstantiateTutorialBackground(z);
  dark.SetTarget(place, Vec2(3.25f));
  dark.FadeIn();
  auto& bubble = InstantiateTutorialBubble(z);
  bubble.SetData({0, place.y - 3.15f, place.z}, {6.85f, 2.85f}, _text, {.Direction = Direction::Down});
  bubble.SetArrowXOffset(place.x);
  auto& hand = InstantiateTutorialHand(z);
  // Offset and angle of the hand are mirrored at x = 0: a button at x = -2 gets -0.25 and -52.
  const float side = place.x < 0 ? -1 : 1;
  hand.SetTarget(place + Vec3(0.25f * side, 0.25f, 0), 52 * side);
  _button->EnableTutorialMode({this, [this] { _isUsed = true; }});
  co_await WaitForAction(&_button->Object(), [this] { return _isUsed; });
  dark.FadeOut();
  bubble.Show(false);
  hand.Show(false);
  PutBack();
  co_await Seconds(0.15);
}
}  // namespace game
