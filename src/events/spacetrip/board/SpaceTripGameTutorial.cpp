#include "events/spacetrip/board/SpaceTripGameTutorial.h"

#include "events/spacetrip/SpaceTripEventService.h"
#include "events/spacetrip/SpaceTripMultiplierBar.h"
#include "events/spacetrip/board/SpaceTripGameController.h"
#include "events/spacetrip/board/SpaceTripProgressContainer.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/visuals/SortingExtensions.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
constexpr float BubbleGap = 3.7f;
constexpr Vec2 BubbleSize{7.4f, 2.3f};
// How a hand is turned whose target stands so low that the screen would cut it off.
constexpr float FromTheRight = 90, FromTheLeft = -90;
}  // namespace

Routine SpaceTripGameTutorial::Start() {
  co_await Pause(0.75f);
  co_await TeachShooting();
  SetTouchesOff(true);
  co_await Until([this] { return !_board->IsPlaying(); });
  co_await Seconds(0.95f);  // the points arrive
  co_await Until([this] { return !_board->Progress().IsBusy(); });
  SetTouchesOff(false);
  co_await TeachRewards();
  co_await Pause(0.95f);
  co_await TeachBalls();
  co_await Pause(0.95f);
  co_await TeachMultiplier();
}
Routine SpaceTripGameTutorial::Pause(float seconds) {
  SetTouchesOff(true);
  co_await Seconds(seconds);
  SetTouchesOff(false);
}

void SpaceTripGameTutorial::PointAt(SceneObject& target, const std::string& term) {
  _background = &InstantiateTutorialBackground();
  _background->SetTarget(target.Position(), {});
  _background->FadeIn();
  Lift(target);
  // The bubble goes where there is more room.
  const Vec3 place = target.Position();
  const bool isLow = place.y < 0;
  _bubble = &InstantiateTutorialBubble();
  _bubble->SetData({0, place.y + (isLow ? BubbleGap : -BubbleGap), place.z}, BubbleSize, FastLocalize::Get(term),
                   {.Direction = isLow ? Direction::Up : Direction::Down, .CheckScreenBounds = true});
  _bubble->SetArrowXOffset(place.x);
}
// Removes the pieces of one step before the next one begins.
Routine SpaceTripGameTutorial::Finish() {
  if (_pointer) _pointer->Destroy();
  if (_bubble) _bubble->Destroy();
  if (_streak) _streak->Object().Destroy();
  if (_background) _background->FadeOut();
  PutBack();
  co_await Seconds(0.25);
  if (_background) _background->Destroy();
}

Routine SpaceTripGameTutorial::TeachShooting() {
  constexpr float pull = 1.6f;
  SceneObject& slingshot = _board->SlingshotButton();
  PointAt(slingshot, "space_trip_game_tutorial_1");
  const Vec3 from = slingshot.Position();
  _pointer = &InstantiateTutorialHand();
  _pointer->SetFreeMoveBetween(from, from - Vec3(0, pull, 0), 1.1f, FromTheRight);
  co_await WaitForAction(&slingshot, [this] { return _board->IsPlaying(); });
  co_await Finish();
}
// The player opens the list of rewards, and closes it again.
Routine SpaceTripGameTutorial::TeachRewards() {
  SceneObject& bar = _board->Progress().Object();
  PointAt(bar, "space_trip_game_tutorial_2");
  _pointer = &InstantiateTutorialHand();
  _pointer->SetTarget(bar.Position() - Vec3(0, 0.3f, 0), 0);
  const auto& dialogs = DialogService::Instance();
  const int open = dialogs.DialogCount();
  co_await WaitForAction(&bar, [&dialogs, open] { return dialogs.DialogCount() != open; });
  co_await Finish();
  co_await Until([&dialogs, open] { return dialogs.DialogCount() <= open; });
}
// Shows behind the bubble what the next wins bring.
void SpaceTripGameTutorial::ShowStreak() {
  constexpr float gap = 2.6f;
  const Vec3 bubble = _bubble->Position();
  _streak = &Keep(Instantiate<SpaceTripMultiplierBar>("Dialogs/SpaceTrip/SpaceTripMultiplierBar"));
  _streak->Initialize(SpaceTripEventService::Instance().CurrentWinStreak());
  _streak->Object().SetPosition({0, bubble.y + (_board->BallCounter().Position().y < 0 ? gap : -gap), bubble.z});
  SortingExtensions::SetSortingLayer(_streak->Object(), SortingLayer::Tutorial);
}
Routine SpaceTripGameTutorial::TeachBalls() {
  SceneObject& counter = _board->BallCounter();
  PointAt(counter, "space_trip_game_tutorial_3");
  ShowStreak();
  co_await Pause(1);  // nothing else explains it, so an impatient tap must not skip it
  const auto isTapped = std::make_shared<bool>(false);
  auto& anywhere = InstantiateTutorialScreenwideButton();
  anywhere.Initialize({this, [isTapped] { *isTapped = true; }});
  co_await WaitForAction(&counter, [isTapped] { return *isTapped; });
  anywhere.Destroy();
  co_await Finish();
}
Routine SpaceTripGameTutorial::TeachMultiplier() {
  SceneObject& button = _board->MultiplierButton();
  PointAt(button, "space_trip_game_tutorial_5");
  _pointer = &InstantiateTutorialHand();
  _pointer->SetTarget(button.Position() - Vec3(0.5f, 0, 0), FromTheLeft);  // the number stays in sight
  const int before = _board->CurrentBallMultiplier();
  co_await WaitForAction(&button, [this, before] { return _board->CurrentBallMultiplier() != before; });
  co_await Finish();
}
}  // namespace game
