/*
 * Pauses the second level, points a bubble at the timer in the top panel and waits until the
 * player continues.
 */
#include "gameplay/tutorials/TutorialLevel0002.h"

#include "foundation/texts/FastLocalize.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/timer/GameplayTimer.h"

namespace game {
Routine TutorialLevel0002::Start() {
  constexpr float z = 70;
  PauseLevel(true);
  // Touches stay off until the background is there, so a tap during the delay does nothing.
  SetTouchesOff(true);
  co_await Seconds(0.85f);
  const SceneObject& timer = GameplayUIService::Instance().TopPanel().Timer().Object();
  Lift(timer);
  auto& dark = InstantiateTutorialBackground(z);
  dark.SetTarget(Vec3(0), Vec2(0));
  dark.FadeIn();
  SetTouchesOff(false);
  auto& bubble = InstantiateTutorialBubble(z);
  co_await WaitForContinue(bubble, timer.Position() + Vec3(0, -8, 0), {6.95f, 2.25f},
                           FastLocalize::Get("tutorial_time"));
  bubble.Show(false);
  dark.FadeOut();
  // Destroy comes after FadeTime, so that the fade can be seen to its end.
  co_await Seconds(FadeTime);
  Destroy();
}
}  // namespace game
