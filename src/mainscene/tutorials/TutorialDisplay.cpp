/*
 * Runs one lesson as a routine: it picks the lesson, darkens the screen, lifts the tile and points
 * a hand at it until it is tapped or gone. The tile is held by a Ref and tested again after the
 * waits, since it can vanish meanwhile. The tap arrives through a subscription that only sets
 * _isClicked, which the waiting loop reads.
 */
#include "mainscene/tutorials/TutorialDisplay.h"

#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/tutorials/StepTutorialUtils.h"

namespace game {
// Puts the hand below the tile, turned away from the edge of the screen.
static void PutHandAt(TutorialTargetObject& hand, const DisplayBase& display) {
  // In the middle the hand is upright and 0.35 below the tile; at the sides it is 0.25 below and
  // turned by 35 on the left, -35 otherwise.
  const bool isInMiddle = display.Alignment() == DisplayAlignment::Middle;
  const float rotation = isInMiddle ? 0 : display.Alignment() == DisplayAlignment::Left ? 35 : -35;
  hand.SetTarget(display.Object().Position() - Vec3(0, isInMiddle ? 0.35f : 0.25f, 0), rotation);
}

Routine TutorialDisplay::Start() {
  // The lesson is chosen only now, not at construction. PointAt() takes it by value, so the
  // routine has its own copy across its waits.
  if (const DisplayLesson* lesson = _choose()) co_await PointAt(*lesson);
  Destroy();
}

Routine TutorialDisplay::PointAt(DisplayLesson lesson) {
  const Ref<DisplayBase> display = MenuDisplayService::Instance().FindDisplay(lesson.Tile);
  SetTouchesOff(true);
  co_await Seconds(0.6);
  if (!display) co_return;
  Lift(display->Object());
  auto& dark = InstantiateTutorialBackground();
  dark.SetTarget(display->Object().Position(), Vec2(0));
  dark.FadeIn();
  auto& hand = InstantiateTutorialHand();
  PutHandAt(hand, *display);
  co_await Seconds(0.2);
  if (!display) co_return;

  // Subscribed while touches are still off, so the first possible tap is not missed.
  _clicked = display->OnDisplayButtonClicked.Subscribe({this, [this] { _isClicked = true; }});
  // With a dialog, the tap opens the explanation, and closing that calls goOn(true);
  // ShowEventTutorial() records the lesson as shown. Without one, it is recorded here, before any
  // tap.
  if (lesson.Dialog)
    display->SetTutorialTouchAction({display.Get(), [display, type = lesson.EventType](Callback<bool> goOn) {
      StepTutorialUtils::ShowEventTutorial(type, {display.Get(), [goOn] { goOn(true); }});
    }});
  else
    StepTutorialUtils::SetEventTutorialAsShown(lesson.EventType);
  SetTouchesOff(false);
  // Follows the tile if it moves, and places the hand anew only when the position has changed. The
  // loop also ends when the tile is destroyed or inactive, so the screen does not stay dark
  // waiting for a tap.
  for (Vec3 place = display->Object().Position(); display && display->Active() && !_isClicked;) {
    if (const Vec3 now = display->Object().Position(); now != place) {
      place = now;
      PutHandAt(hand, *display);
    }
    co_await NextFrame();
  }
  dark.FadeOut();
  hand.Show(false);
  PutBack();
  co_await Seconds(0.2);  // until the dark is gone
}
}  // namespace game
