/*
 * Turns touches on the pile into chosen things. A touch goes to the scene's interface first; what
 * that leaves goes to CheckForItemHighlight while the finger is down and to CheckForItemSelect
 * when it lifts, and both find their thing through FindHitMatchItem. The thing lit by the finger
 * is remembered with its id until ReleaseTouchTarget lets go of it. RescueMatchService decides
 * what stays chosen. Physics starts at touch down and is told to stop after a wait at the end or
 * cancel.
 */
#include "modes/rescue/play/RescueLevelInputService.h"

#include <AudioTags.h>

#include <algorithm>
#include <glm/geometric.hpp>
#include <limits>

#include "modes/rescue/pile/RescueGameplayPhysicsService.h"
#include "modes/rescue/pile/RescueLayers.h"
#include "modes/rescue/play/RescueGameplayUIService.h"
#include "modes/rescue/play/RescueMatchService.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"
#include "ui/dialogs/DialogService.h"

namespace game {
namespace {
constexpr float MatchTypeAssistRadius = 0.25f, GeneralAssistRadius = 0.6f;
// A chosen thing is hit only well inside its shape, so that its neighbours are easier to choose.
constexpr float HighlightedItemColliderScale = 0.8f;

// Moves the point away from the middle instead of shrinking the shape: a point 0.4 from the middle
// is tested at 0.4 / 0.8 = 0.5, so a shape that reaches 0.45 that way is not hit.
bool IsInsideScaledCollider(const RescueLevelMatchItem& item, Vec2 point) {
  const Vec2 middle = item.ItemCollider().Object().Position();
  return item.ItemCollider().Contains(middle + (point - middle) / HighlightedItemColliderScale);
}
}  // namespace

void RescueLevelInputService::Initialize() {
  SetTutorialInput(false);
  ListenAs(*this);
}

bool RescueLevelInputService::TouchStarted(Vec3 position) {
  // Runs before the interface is asked, so a touch that the interface takes starts physics too.
  // TouchEnded and TouchEngineCancelled ask for the stop just as early.
  RescueGameplayPhysicsService::Instance().StartPhysics();
  if (SceneInputService::TouchStarted(position)) return false;
  CheckForItemHighlight(Vec2(position));
  return true;
}
bool RescueLevelInputService::TouchMoved(Vec3 position) {
  if (SceneInputService::TouchMoved(position)) return false;
  CheckForItemHighlight(Vec2(position));
  return true;
}
bool RescueLevelInputService::TouchEnded(Vec3 position) {
  RescueGameplayPhysicsService::Instance().StopPhysicsAfterWait();
  if (SceneInputService::TouchEnded(position)) {
    ReleaseTouchTarget();
    return false;
  }
  CheckForItemSelect(Vec2(position));
  return true;
}
bool RescueLevelInputService::TouchEngineCancelled(Vec3 position) {
  RescueGameplayPhysicsService::Instance().StopPhysicsAfterWait();
  ReleaseTouchTarget();
  return SceneInputService::TouchEngineCancelled(position);
}
bool RescueLevelInputService::BackButtonPressed() {
  if (IsInputLocked()) return false;
  if (DialogService::Instance().IsAnyActiveDialog()) return SceneInputService::BackButtonPressed();
  return RescueGameplayUIService::Instance().TryShowPauseDialog();
}

LockHold RescueLevelInputService::HoldGameplayInput() {
  // Under the lock CheckForItemSelect returns before it lets go, so without this the thing below
  // the finger would stay lit.
  ReleaseTouchTarget();
  return _gameplayInputLock.Hold();
}
void RescueLevelInputService::SetTutorialInput(bool isOn) {
  _isTutorialInput = isOn;
}

// A chosen thing stays lit when the finger moves on.
void RescueLevelInputService::ReleaseTouchTarget() {
  const auto item = std::exchange(_touchTarget, nullptr);
  if (!item || item->InstanceId() != _touchTargetId) return;
  // Uses Find because this service outlives a session. Without a match service nothing is chosen,
  // and the light goes out.
  if (const auto* matches = RescueMatchService::Find(); !matches || !matches->IsItemSelected(*item))
    item->Highlight(false);
}

void RescueLevelInputService::CheckForItemHighlight(Vec2 position) {
  if (_gameplayInputLock.IsLocked()) return;
  RescueLevelMatchItem* item = FindHitMatchItem(position);
  if (!item) return ReleaseTouchTarget();
  // A finger that moves about on one thing comes back here; the thing is lit by then, so sound and
  // pulse do not repeat.
  if (item->IsHighlighted()) return;
  ReleaseTouchTarget();
  _touchTarget = item;
  _touchTargetId = item->InstanceId();
  item->Highlight(true);
  // CompleteMatch has its own sound and pulse at the lift, so the last thing of a match lights up
  // silently.
  if (RescueMatchService::Instance().DoesCompleteMatch(*item)) return;
  AudioService::Instance().Play(AudioTag::Gameplay_Item_Highlight, AudioPlayMode::Time, 0.1f);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
}
void RescueLevelInputService::CheckForItemSelect(Vec2 position) {
  if (_gameplayInputLock.IsLocked()) return;
  RescueLevelMatchItem* item = FindHitMatchItem(position);
  if (item) {
    RescueMatchService::Instance().TryRegisterMatchItem(*item);
    // Fires even if the thing was chosen before, and after a completed match it carries a thing
    // that is already vanishing.
    OnItemSelected(*item);
  } else if (!_isTutorialInput) {
    OnNonCollectableTapped();
    RescueMatchService::Instance().ClearActiveItems();
  }
  ReleaseTouchTarget();
}

template <class Order>
RescueLevelMatchItem* RescueLevelInputService::FindAround(Vec2 position, float radius, Order orderOf) {
  // A thrown thing that is stuck in the mouth of its box sticks out far enough for the player to tap it.
  const LayerMask playing = LayerMask(1) << RescueLayers::Item | LayerMask(1) << RescueLayers::Thrown;
  const LayerMask layers = _isTutorialInput ? Layers({"Tutorial"}) : playing;
  const size_t count = Physics2D::Instance().OverlapCircle(position, radius, layers, _hits);
  RescueLevelMatchItem* best = nullptr;
  // Order counts before distance: {0, 0.5} beats {1, 0.1}. On an exact tie the one found first
  // stays.
  std::pair<int, float> least{std::numeric_limits<int>::max(), 0};
  for (size_t i = 0; i < count; ++i) {
    RigidBody2D* body = _hits[i]->Body();
    auto* item = body ? body->Object().Get<RescueLevelMatchItem>() : nullptr;
    if (!item || !item->CanUseItem()) continue;
    const int order = orderOf(*item);
    const std::pair place{order, glm::distance(_hits[i]->ClosestPoint(position), position)};
    if (order < 0 || place >= least) continue;
    least = place;
    best = item;
  }
  return best;
}

// What would go on with a match comes first, then what lies exactly below the finger, then what lies close by.
RescueLevelMatchItem* RescueLevelInputService::FindHitMatchItem(Vec2 position) {
  const auto& matches = RescueMatchService::Instance();
  const auto isSelected = [&](const RescueLevelMatchItem& item) { return matches.IsItemSelected(item); };
  const auto helps = [&](const RescueLevelMatchItem& item) {
    return !isSelected(item) && item.ItemId() == matches.CurrentMatchItemType() ? 0 : -1;
  };
  if (auto* item = FindAround(position, MatchTypeAssistRadius, helps)) return item;
  const auto isBelow = [&](const RescueLevelMatchItem& item) {
    return !isSelected(item) || IsInsideScaledCollider(item, position) ? 0 : -1;
  };
  if (auto* item = FindAround(position, 0.001f, isBelow)) return item;
  // isSelected gives 0 or 1 as the order, so a thing not yet chosen wins over a chosen one that is
  // nearer.
  return FindAround(position, GeneralAssistRadius, isSelected);
}
}  // namespace game
