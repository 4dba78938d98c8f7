#include "events/crownrush/TutorialCrownRush.h"

#include "events/crownrush/CrownRushInfoDialog.h"
#include "ui/dialogs/DialogService.h"

namespace game {
Routine TutorialCrownRush::Start() {
  constexpr float z = 25;  // in front of the dialogs
  SetTouchesOff(true);
  co_await Seconds(0.6);
  SetTouchesOff(false);
  if (!_infoButton) co_return;
  const Vec3 place = _infoButton->Position();
  auto& frame = InstantiateTutorialHighlight(z);
  frame.SetTarget(place, Vec2(1.075f));
  frame.FadeIn();
  auto& hand = InstantiateTutorialHand(z);
  hand.SetTarget(place - Vec3(0, 0.25f, 0), -15);
  co_await WaitForAction(_infoButton,
                         [] { return DialogService::Instance().IsDialogWithTypeActive<CrownRushInfoDialog>(); });
  frame.FadeOut();
  hand.Show(false);
  co_await Seconds(0.15);
}
}  // namespace game
