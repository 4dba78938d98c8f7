/*
 * Points at the button and waits for the tap, with touches locked for the first half second.
 */
#include "ui/tutorials/InfoButtonTutorial.h"

namespace game {
Routine InfoButtonTutorial::Start() {
  constexpr float z = 25;  // in front of the dialogs
  SetTouchesOff(true);
  co_await Seconds(0.5);
  SetTouchesOff(false);
  // Nothing has been made or lifted yet, so leaving here needs no Destroy.
  if (!_infoButton) co_return;
  const Vec3 place = _infoButton->Position();
  Lift(*_infoButton);
  auto& dark = InstantiateTutorialBackground(z);
  dark.SetTarget(place, Vec2(1));
  dark.FadeIn();
  InstantiateTutorialArrow(z).SetTarget(place - Vec3(0, 0.5f, 0), 0);
  co_await WaitForAction(_infoButton, _isInfoButtonClicked);
  Destroy();
}
}  // namespace game
