#include "social/profile/TutorialProfile.h"

#include "foundation/texts/FastLocalize.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/toparea/MainSceneTopPanel.h"
#include "mainscene/toparea/ProfilePanel.h"
#include "ui/dialogs/DialogService.h"

namespace game {
static Vec3 HandPosition(const SceneObject& panel) {
  return panel.Position() + Vec3(0.4f, -0.2f, 0);
}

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
  hand.SetTarget(HandPosition(*panel), 35);
  auto& bubble = InstantiateTutorialBubble();
  bubble.SetData(HandPosition(*panel) - Vec3(0, 4.3f, 0), {6.85f, 2.2f}, FastLocalize::Get("profile_tutorial_4"),
                 {.Direction = Direction::Down, .CheckScreenBounds = true});
  co_await Seconds(0.2);
  SetTouchesOff(false);

  co_await WaitForAction(panel, [&hand, panel, place = panel->Position()]() mutable {
    if (const Vec3 now = panel->Position(); now != place) hand.SetTarget(HandPosition(*panel), 35), place = now;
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
