/*
 * Darkens the screen behind the lifted road, explains it with a bubble and an arrow, and waits
 * until it has been opened.
 */
#include "events/rewards/PersonalRoadLesson.h"

#include "foundation/texts/FastLocalize.h"

namespace game {
Routine PersonalRoadLesson::Start() {
  constexpr float z = 25;  // in front of the dialogs
  SetTouchesOff(true);
  co_await Seconds(1 / 3.f);
  SetTouchesOff(false);
  // The road may vanish during the wait; touches are already back on by then.
  if (!_road) co_return;
  const Vec3 place = _road->Position();
  auto& dark = InstantiateTutorialBackground(z);
  dark.SetTarget(place, Vec2(0));
  dark.FadeIn();
  Lift(*_road);
  InstantiateTutorialBubble(z).SetData(place - Vec3(0, 4.8f, 0), {6.8f, 2.2f}, FastLocalize::Get(_term),
                                       {.Direction = Direction::Down});
  InstantiateTutorialArrow(z).SetTarget(place - Vec3(0, 0.8f, 0), 0);
  co_await WaitForAction(_road, _isOpened);
  Destroy();
}
}  // namespace game
