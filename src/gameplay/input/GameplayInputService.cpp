/*
 * Turns touches on the board into highlighted and picked items. The base class sees each start,
 * move and end first, and the board gets only what it does not handle. Starting and moving look
 * for an item by casting into the scene and highlight it; the item then reports back through
 * SetHighlightedItem or ClearHighlightedItem. Lifting the finger picks the remembered item without
 * another cast. A counted lock stops highlighting and picking, but not the touches of the user
 * interface.
 */
#include "gameplay/input/GameplayInputService.h"

#include <algorithm>

#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/ItemLayers.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tray/MatchService.h"
#include "ui/dialogs/DialogService.h"
#include "ui/input/InputListener.h"

namespace game {
namespace {
// The two misses are the radii of the sphere casts in FindHitMatchItem.
constexpr float RayLength = 250, NearMiss = 0.2f, WideMiss = 0.85f;
}

void GameplayInputService::Initialize() {
  SetTutorialInput(false);
  ListenAs(*this);
}

bool GameplayInputService::TouchStarted(Vec3 position) {
  // Physics starts even if the user interface takes the touch. Both TouchEnded and
  // TouchEngineCancelled ask for the stop, also before they look at who handles it.
  GameplayPhysicsService::Instance().StartPhysics();
  if (SceneInputService::TouchStarted(position)) return false;
  CheckForItemHighlight(position);
  return true;
}
bool GameplayInputService::TouchMoved(Vec3 position) {
  if (SceneInputService::TouchMoved(position)) return false;
  CheckForItemHighlight(position);
  return true;
}
bool GameplayInputService::TouchEnded(Vec3 position) {
  GameplayPhysicsService::Instance().StopPhysicsAfterWait();
  if (SceneInputService::TouchEnded(position)) {
    TryClearCurrentHighlightedItem();  // a quick finger may have left the item for a button
    return false;
  }
  CheckForItemSelect();
  return true;
}
bool GameplayInputService::TouchEngineCancelled(Vec3 position) {
  GameplayPhysicsService::Instance().StopPhysicsAfterWait();
  TryClearCurrentHighlightedItem();
  return SceneInputService::TouchEngineCancelled(position);
}

// A lock or a running tutorial swallows nothing and returns false. An open dialog gets the button
// before the pause dialog is considered. While playing the result is true even if
// TryShowPauseDialog opens nothing.
bool GameplayInputService::BackButtonPressed() {
  if (IsInputLocked() || GameplaySceneStateService::Instance().GameTutorialActive.IsLocked()) return false;
  if (DialogService::Instance().IsAnyActiveDialog()) return SceneInputService::BackButtonPressed();
  if (!GameManager::Instance().IsPlaying()) return false;
  GameplayUIService::Instance().TryShowPauseDialog();
  return true;
}

void GameplayInputService::LockGameplayInput(bool lock) {
  if (!lock) return _gameplayInputLock.Decrease();
  // Cleared before locking, or the item would stay lit and could still be picked if the lock ended
  // before the finger is lifted.
  TryClearCurrentHighlightedItem();
  _gameplayInputLock.Increase();
}
LockHold GameplayInputService::HoldGameplayInput() {
  TryClearCurrentHighlightedItem();
  return _gameplayInputLock.Hold();
}
void GameplayInputService::TryClearCurrentHighlightedItem() {
  // Highlight(false) calls ClearHighlightedItem, and that is what empties the reference.
  if (_highlightedItem) _highlightedItem->Highlight(false);
}
bool GameplayInputService::SetHighlightedItem(BaseItem& item) {
  const bool isNew = _highlightedItem != &item;
  _highlightedItem = &item;
  return isNew;
}
void GameplayInputService::ClearHighlightedItem(BaseItem& item) {
  // An item that goes dark late must not erase another one that has been highlighted since.
  if (_highlightedItem == &item) _highlightedItem = nullptr;
}
void GameplayInputService::SetTutorialInput(bool isOn) {
  _targetMask = isOn ? Layers({"Tutorial"}) : BoardItemMask;
}

void GameplayInputService::CheckForItemHighlight(Vec3 position) {
  if (_gameplayInputLock.IsLocked()) return;
  BaseItem* hit = FindHitMatchItem(position);
  // The old item goes dark before the new one lights up, so at most one is lit. With no hit, none
  // is.
  if (_highlightedItem != hit) TryClearCurrentHighlightedItem();
  if (hit) hit->Highlight(true);
}
void GameplayInputService::CheckForItemSelect() {
  if (_gameplayInputLock.IsLocked() || !_highlightedItem) return;
  // Kept in a local reference because TrySelect turns the highlight off, which empties
  // _highlightedItem.
  BaseItem& item = *_highlightedItem;
  OnItemSelected(item);
  item.TrySelect();
  _highlightedItem = nullptr;
}

// Returns the item exactly below the finger, or else one close by. A wider miss counts only for an item whose type
// waits in the tray.
BaseItem* GameplayInputService::FindHitMatchItem(Vec3 position) {
  auto& physics = Physics::Instance();
  const Vec3 direction = InputListener::Direction();
  // Takes the first usable hit in the order in which the cast stored them, skipping hits without a
  // body and bodies that belong to no item.
  const auto first = [this](size_t count, bool mustHelp) -> BaseItem* {
    for (size_t i = 0; i < count; ++i) {
      auto* item = _hits[i].Body ? _hits[i].Body->Object().Get<BaseItem>() : nullptr;
      if (item && (!mustHelp || MatchService::Instance().DoesItemTypeWaitingForMatch(item->ItemType()))) return item;
    }
    return nullptr;
  };
  // The casts share the _hits buffer, so each result is searched before the next cast overwrites
  // it.
  if (auto* item = first(physics.RayCast(position, direction, RayLength, _targetMask, _hits), false)) return item;
  if (auto* item = first(physics.SphereCast(position, NearMiss, direction, RayLength, _targetMask, _hits), false))
    return item;
  return first(physics.SphereCast(position, WideMiss, direction, RayLength, _targetMask, _hits), true);
}
}  // namespace game
