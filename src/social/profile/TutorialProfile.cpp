#include "social/profile/TutorialProfile.h"

#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "mainscene/toparea/ProfilePanel.h"
#include "ui/dialogs/DialogService.h"

namespace game {
Routine TutorialProfile::Start() {
  _isShowing = true;
  co_await Play();
  Destroy();
}
void TutorialProfile::EndShowing() {
  if (std::exchange(_isShowing, false)) _onShown();
}

Routine TutorialProfile::Play() {
  SetTouchesOff(true);
  co_await Seconds(0.6);
  const Ref panel = &MainSceneUI::Instance().TopPanel().Profile().Object();
  Lift(*panel);
  auto& dark = InstantiateTutorialBackground();
  dark.SetTarget(panel->Position(), Vec2(0));
  dark.FadeIn();
  auto& hand = InstantiateTutorialHand();
  auto& bubble = InstantiateTutorialBubble();
  const auto point = [&hand, &bubble, panel] {
    const Vec3 place = panel->Position() + Vec3(0.4f, -0.2f, 0);
    hand.SetTarget(place, 35);
    bubble.SetData(place - Vec3(0, 4.3f, 0), {6.85f, 2.2f}, FastLocalize::Get("profile_tutorial_4"),
                   {.Direction = Direction::Down, .CheckScreenBounds = true});
  };
  point();
  co_await Seconds(0.2);
  SetTouchesOff(false);

  co_await WaitForAction(panel, [point, panel, place = panel->Position()]() mutable {
    if (const Vec3 now = panel->Position(); now != place) point(), place = now;  // the phone was folded
    return DialogService::Instance().IsAnyActiveDialog();
  });
  EndShowing();
  dark.FadeOut();
  hand.Show(false);
  bubble.Show(false);
  PutBack();
  co_await Seconds(0.2);  // until the dark is gone
}
}  // namespace game
