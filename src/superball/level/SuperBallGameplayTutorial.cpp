/*
 * Runs the lesson as three coroutines in a row: the charger is explained while the level is
 * paused, the player plays until a ball is thrown, and that ball is then offered to him. _ball
 * carries the thrown ball from the second step to the third. _liftedCharger is set only while the
 * charger is raised.
 */
#include "superball/level/SuperBallGameplayTutorial.h"

#include "foundation/texts/FastLocalize.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/tray/MatchService.h"
#include "superball/SuperBallService.h"
#include "superball/level/SuperBallGenerator.h"
#include "superball/level/SuperBallItem.h"

namespace game {
Routine SuperBallGameplayTutorial::Start() {
  SuperBallService::Instance().OnGameplayTutorialStarted();
  co_await ExplainCharger();
  co_await WaitForBall();
  co_await OfferBall();
  SuperBallService::Instance().OnGameplayTutorialFinished();
  Destroy();
}

Routine SuperBallGameplayTutorial::ExplainCharger() {
  PauseLevel(true);
  // Looked up anew at each poll, as there may be no charger yet.
  const auto charger = [] { return GameplayUIService::Instance().BottomPanel().SuperBallGenerator(); };
  {
    // Held for this block only, so input is free again before the bubble waits for the player.
    const LockHold input = GameplayInputService::Instance().HoldGameplayInput();
    co_await Until([charger] { return charger() && charger()->IsSpawned(); });
    co_await Seconds(0.5);
    co_await WaitForBoard();
  }
  _liftedCharger = charger();
  _liftedCharger->UpdateViewForTutorial(true);
  constexpr float z = 60;
  auto& dark = InstantiateTutorialBackground(z);
  const Vec3 place = _liftedCharger->ViewContainer().Position();
  dark.SetTarget(place, Vec2(0));
  dark.FadeIn();
  auto& bubble = InstantiateTutorialBubble(z);
  const SceneObject& panel = _liftedCharger->Object();
  constexpr float aside = 3;
  Wait isContinued = WaitForContinue(bubble, place + (panel.Up() + panel.Right()) * aside, {6.25f, 2.5f},
                                     FastLocalize::Get("super_ball_gameplay_tutorial_1"), Direction::Up);
  // The bubble stands 3 to the right of the charger, so its arrow is moved back by 3 to point at
  // it.
  bubble.SetArrowXOffset(-aside);
  co_await isContinued;
  GiveBackCharger();
  dark.FadeOut();
  bubble.Show(false);
  PauseLevel(false);
}
// Can be called twice, here and from the destructor: clearing the reference keeps the charger from
// being moved back a second time, as that move is relative.
void SuperBallGameplayTutorial::GiveBackCharger() {
  if (_liftedCharger) _liftedCharger->UpdateViewForTutorial(false);
  _liftedCharger = nullptr;
}

// Until the first ball is thrown, the level is like any other.
Routine SuperBallGameplayTutorial::WaitForBall() {
  const FreePlay freePlay;
  auto& charger = *GameplayUIService::Instance().BottomPanel().SuperBallGenerator();
  // Ends with this step, so later throws do not replace _ball.
  const Subscription thrown = charger.OnItemThrown.Subscribe({this, [this](SuperBallItem& item) { _ball = &item; }});
  co_await Until([this] { return bool(_ball); });
}

Routine SuperBallGameplayTutorial::OfferBall() {
  constexpr float fall = 1.5f;
  {
    const LockHold input = GameplayInputService::Instance().HoldGameplayInput();
    PauseLevel(true);
    co_await Seconds(fall);
    // When the ball lands, it becomes a thing like any other, which a lesson does not let the player tap. So
    // OfferBooster waits until then.
    co_await Until([this] { return !_ball || !_ball->IsFlying(); });
    co_await WaitForBoard();
  }
  HoldBoard(true);
  // Counts things, not matches: 5 matches of 3 give 15.
  const int count = MatchService::MatchSize * SuperBallService::Instance().SuperPowerRocket();
  // The ball may be gone after the waiting; then the lesson ends without the offer.
  if (_ball) co_await OfferBooster(_ball.Get(), FastLocalize::Get("super_ball_gameplay_tutorial_2", count));
}
}  // namespace game
