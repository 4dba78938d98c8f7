/*
 * Places the level number, the pause button and the event counters at the top of the screen and
 * gives other code access to them and to the timer. Initialize lines the panel up with the goal
 * slots of GoalService. Event counters are already in the object tree, while the item hunt counter
 * is created on demand by TryCreateItemHuntCounter and removed by Reset once the event is over.
 */
#include "gameplay/hud/GameplayTopPanel.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/itemhunt/ItemHuntEventService.h"
#include "foundation/texts/FastLocalize.h"
#include "gameplay/goals/GoalItem.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayEventItemCounter.h"
#include "gameplay/hud/GameplayItemHuntContainer.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/EventItem.h"
#include "gameplay/timer/GameplayTimer.h"
#include "player/InventoryService.h"
#include "system/CameraService.h"
#include "ui/interactables/ActionButton.h"

namespace game {
COMPONENT(GameplayTopPanel);

namespace {
constexpr float Depth = -10;
constexpr float PauseButtonDistance = 0.695f;  // from the last goal
constexpr Vec3 ItemHuntDistance{1.7f, 0, 0};   // from the level's number

// Changes the world x only, so the height and depth of the layout are kept.
void MoveToX(SceneObject& object, float x) {
  const Vec3 position = object.Position();
  object.SetPosition({x, position.y, position.z});
}
}  // namespace

GameplayTimer& GameplayTopPanel::Timer() const {
  return *_gameplayTimer;
}
GameplayEventItemCounter* GameplayTopPanel::CounterOf(const EventItem& item) const {
  // Compares the At of the two event items, not their types, so items of different types can share
  // one counter.
  for (auto* counter : Object().GetAllInTree<GameplayEventItemCounter>())
    if (const EventItem* counted = EventItem::Find(counter->ItemType()); counted && counted->At == item.At)
      return counter;
  return nullptr;
}
GameplayItemHuntContainer* GameplayTopPanel::ItemHuntContainer() const {
  return _gameplayItemHuntContainer.Get();
}
Vec3 GameplayTopPanel::GetTimerPosition() const {
  return _gameplayTimer->Object().Position();
}
Vec3 GameplayTopPanel::GetSettingsButtonPosition() const {
  return _pauseButton->Object().Position();
}
// The callback holds a reference to the button, so the caller should keep the subscription no
// longer than the button exists.
Subscription GameplayTopPanel::KeepOnSettingsButton(SceneObject& button) const {
  return CameraService::Instance().KeepPlaced(
      {&button, [this, &button] { button.SetPosition(GetSettingsButtonPosition()); }});
}

void GameplayTopPanel::FitScreen() {
  Object().SetLocalPosition({0, CameraService::Instance().GetTopPosition(true), Depth});
}
void GameplayTopPanel::Initialize() {
  FitScreen();
  MoveToX(*_levelContainer, GoalService::GetGoalPositionX(0));
  _levelText->SetText(FastLocalize::Get("level_separated", InventoryService::Instance().CurrentLevel()));
  // The last slot is at 3.667, which puts the pause button at 4.362.
  MoveToX(*_pauseButtonContainer, GoalService::GetGoalPositionX(GoalService::MaxGoalCount - 1) + PauseButtonDistance);
  _pauseButton->AssignAction([] { GameplayUIService::Instance().TryShowPauseDialog(); });
  for (auto* counter : Object().GetAllInTree<GameplayEventItemCounter>()) counter->Initialize();
}

void GameplayTopPanel::TryShowEventCounters() {
  for (auto* counter : Object().GetAllInTree<GameplayEventItemCounter>()) counter->ShowCounterIfRequired();
}

void GameplayTopPanel::TryCreateItemHuntCounter() {
  // Does nothing if the counter exists, so repeated calls do not add a second one.
  if (!ItemHuntEventService::Instance().IsPlaying() || _gameplayItemHuntContainer) return;
  auto& counter = Instantiate<GameplayItemHuntContainer>("UI/Gameplay/ItemHuntEventContainer", &Object());
  // Measured from the level number, which Initialize must have moved to its place before.
  counter.Object().SetLocalPosition(_levelContainer->LocalPosition() + ItemHuntDistance);
  counter.Initialize();
  _gameplayItemHuntContainer = &counter;
}

void GameplayTopPanel::Reset() {
  _gameplayTimer->StopTimeWarningSequence();
  for (auto* counter : Object().GetAllInTree<GameplayEventItemCounter>()) counter->Reset();
  if (!_gameplayItemHuntContainer) return;
  // The event can end between two tries at a level; its counter is then removed instead of being
  // set back to 0.
  if (ItemHuntEventService::Instance().IsPlaying())
    _gameplayItemHuntContainer->Reset();
  else
    _gameplayItemHuntContainer->Object().Destroy();
}
}  // namespace game
