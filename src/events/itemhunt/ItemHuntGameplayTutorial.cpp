#include "events/itemhunt/ItemHuntGameplayTutorial.h"

#include "events/itemhunt/ItemHuntEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "gameplay/boosters/GameplayPrelevelBoosterService.h"
#include "gameplay/hud/GameplayItemHuntContainer.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/input/GameplayInputService.h"

namespace game {
Routine ItemHuntGameplayTutorial::Start() {
  ItemHuntEventService::Instance().SetGameplayTutorialAsShown();
  PauseLevel(true);
  {
    // Boosters that the player has brought along come first.
    const LockHold input = GameplayInputService::Instance().HoldGameplayInput();
    const FreePlay freePlay;
    co_await Seconds(0.5);
    co_await Until([] { return !GameplayPrelevelBoosterService::Instance().IsPreLevelBoosterAnimationPlaying(); });
  }
  const auto* counter = GameplayUIService::Instance().TopPanel().ItemHuntContainer();
  if (!counter) co_return Destroy();
  constexpr float z = 60;
  const Vec3 place = counter->Object().Position();
  auto& dark = InstantiateTutorialHighlight(z);
  dark.SetTarget(place, {1.1f, 1.1f});
  dark.FadeIn();
  auto& bubble = InstantiateTutorialBubble(z);
  bubble.SetData(place - counter->Object().Up() * 2.2f, {7, 2}, FastLocalize::Get("item_hunt_gameplay_tutorial"),
                 {.Direction = Direction::Down, .CheckScreenBounds = true});
  bubble.Show(true);
  Keep(TutorialUtils::InstantiateTutorialTapToContinue(z));
  InstantiateTutorialScreenwideButton(z).Initialize({this, [this] { _isTapped = true; }});
  co_await Seconds(0.8);  // a tap before that was meant for something else
  _isTapped = false;
  co_await Until([this] { return _isTapped; });
  dark.FadeOut();
  bubble.Show(false);
  co_await Seconds(FadeTime);
  Destroy();
}
}  // namespace game
