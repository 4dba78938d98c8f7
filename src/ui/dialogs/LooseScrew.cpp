/*
 * Counts the presses on a screw and turns it by 90 degrees each time. The 21st press also lets the
 * title swing on its pivot and then fall.
 */
#include "ui/dialogs/LooseScrew.h"

#include "engine/scene/ComponentClass.h"
#include "engine/tweens/Tween.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(LooseScrew);

void LooseScrew::Created() {
  _screwButton->AssignAction({this, [this] { Turn(); }});
}

void LooseScrew::Turn() {
  constexpr int turnsToLoosen = 21;
  Tween::TurnBy(_screwButton->Object(), {0, 0, 90}, 0.1f);
  // Compares for equality, so later presses still turn the screw but do not start the fall again.
  if (++_turns != turnsToLoosen) return;
  Sequence fall = Sequence::Create(this);
  constexpr struct {
    float Degrees, Seconds;
  } swings[] = {{57.5f, 0.5f}, {-28.75f, 0.35f}, {14.375f, 0.295f}, {-7.1875f, 0.215f}, {0, 0.165f}};
  for (const auto [degrees, seconds] : swings)
    fall.Append(Tween::TurnLocalTo(*_titlePivot, FromEuler({0, 0, degrees}), seconds).SetEase(Ease::InOutSine));
  fall.Interval(0.35f).Append(
      Tween::MoveLocalTo(*_titlePivot, Axis::Y, CameraService::Instance().GetBottomPosition(false) - 10, 0.6f)
          .SetEase(Ease::InSine));
}
}  // namespace game
