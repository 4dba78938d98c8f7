/*
 * Takes an item through its life: thrown onto the board, highlighted, picked, and returned to its
 * pool. The input service drives Highlight and TrySelect, and subclasses decide what a pick does
 * in TriggerSelectEffect. A throw switches off collision with the board's throw collider until a
 * trigger or a timeout reports arrival. Remove and Destroy both pass through CleanUp, and
 * OnRecycle restores the defaults, so whatever a use changes must be undone there.
 */
#include "gameplay/items/BaseItem.h"

#include <AudioTags.h>

#include "engine/core/Random.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/input/GameplayInputService.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "system/AudioService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"

namespace game {
namespace {
// Multiplied in and divided out again, so highlighting works at any size: 1 becomes 1.1 and then 1
// again.
constexpr float HighlightScale = 1.1f;
constexpr float BoardEnterCheckWaitTime = 1.5f;

int RandomSign() {
  return Random::Instance().Int(0, 2) == 0 ? 1 : -1;
}
// Whole numbers from `from` to below `to`, each with a random sign.
Vec3 RandomTorque(int from, int to) {
  Vec3 torque;
  for (int i = 0; i < 3; ++i) {
    torque[i] = float(Random::Instance().Int(from, to));
    torque[i] *= float(RandomSign());
  }
  return torque;
}
}  // namespace

// Only entering Repositioning takes a hold on the scene's lock; setting the same state again takes
// no second one. Every other state releases it.
void BaseItem::SetItemState(game::ItemState state) {
  if (state == ItemState::Repositioning && !IsRepositioning())
    _repositioning = GameplaySceneStateService::Instance().ItemRepositioning.Hold();
  else if (state != ItemState::Repositioning)
    _repositioning.Release();
  _itemState = state;
}

void BaseItem::TrySelect() {
  OnSelect();
  // The highlight goes before the effect starts, so that the effect animates from the item's
  // normal size.
  Highlight(false);
  TriggerSelectEffect();
  GameplayAnalyticsService::Instance().RegisterClick(ItemType());
}

void BaseItem::Highlight(bool highlight) {
  // Repeated calls must stop here, or each would scale the item once more. An item about to vanish
  // no longer changes.
  if (highlight == _isHighlighted || _itemState == ItemState::WillBeDestroyed) return;
  _isHighlighted = highlight;
  _throwSequence.Complete();  // a thrown item still grows, which would undo the change of size
  Model().EnableOutline(highlight);
  Object().SetLocalScale(Object().LocalScale() * (highlight ? HighlightScale : 1 / HighlightScale));
  auto* input = GameplayInputService::Find();
  if (!input) return;
  if (!highlight) return input->ClearHighlightedItem(*this);
  // No sound or vibration if the input service already has this item as its highlighted one.
  if (!input->SetHighlightedItem(*this)) return;
  AudioService::Instance().Play(AudioTag::Gameplay_Item_Highlight, AudioPlayMode::Time, 0.1f);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
}

void BaseItem::Enable(bool enable) {
  if (!enable && _isBoardCollisionDisabled) {  // a thrown item is taken away before it has arrived
    SetBoardCollision(true);
    // Otherwise the late check would still run and move an item that has left the board.
    _boardEnterTask.Destroy();
  }
  _rigidbody->SetKinematic(!enable);
  Model().SetInteractable(enable);
  Register(enable);
}

void BaseItem::ThrowToBoard(const BoardThrow& strength) {
  // Towards the middle from far out, else to either side.
  float sideways = Random::Instance().Float(0, 0.3f) * strength.X;
  // At x = 4 the item goes left with a sideways strength from 0.12 to 0.42, if strength.X is 1. At
  // x = 0 the side is random and the strength lies between 0 and 0.3.
  const float x = Object().Position().x;
  const int side = x > 3 ? -1 : x < -3 ? 1 : RandomSign();
  if (std::abs(x) > 3) sideways += 0.12f;
  Throw(strength, float(side) * sideways, RandomTorque(40, 120));
}
void BaseItem::Throw(const BoardThrow& strength, float sideways, Vec3 torque) {
  Enable(true);
  EnableShadow(true);
  // Enable has just made the item interactable. A subclass can hold that back until OnBoardEnter.
  Model().SetInteractable(IsInteractableWhileThrowingToBoard());
  SetBoardCollision(false);
  _boardEnterTask.Destroy();
  _boardEnterTask = ScopeManager::Instance().CreateTask(
      ServiceScopeType::LevelSessionScope, WaitAndInvoke({this, [this] { OnLate(); }}, BoardEnterCheckWaitTime));
  // A stronger sideways throw also goes further in depth: with sideways 0.4 and all factors 1, the
  // force is 110, 525 and 302.5.
  _rigidbody->AddForce({sideways * 275, strength.Y * 525, (std::abs(sideways) * 0.25f + 1) * 275 * strength.Z});
  _rigidbody->AddTorque(torque);

  _throwSequence.Kill();
  _throwSequence = Sequence::Create(this).Append(Tween::ScaleTo(Object(), strength.Scale, 0.65f));
  if (strength.FallSpeed > 0) {
    const auto pushDown = [this, speed = strength.FallSpeed] {
      if (Object().Position().z >= -4.2f) _rigidbody->AddForce({0, -Clock::Instance().FrameTime() * 1500 * speed, 0});
    };
    // This tween changes no value and serves only as a clock that calls pushDown for 1.5 seconds,
    // alongside the growth. At speed 1, a frame of 0.02 seconds pushes down by 30.
    _throwSequence.Insert(0, Tween::To(this, [] { return 0.f; }, [](float) {}, 1, 1.5f).OnUpdate({this, pushDown}));
  }
}

void BaseItem::ThrowToAir() {
  const float angle = glm::radians(float(Random::Instance().Int(0, 360)));
  const auto up = float(Random::Instance().Int(650, 750));
  _rigidbody->AddForce({300 * std::cos(angle), up, 300 * std::sin(angle)});
  _rigidbody->AddTorque(RandomTorque(20, 50));
}

void BaseItem::EnableShadow(bool enable) {
  Model().EnableShadow(enable);
}

void BaseItem::SetBoardCollision(bool enable) {
  // The flag is kept even if there is no board any more, since OnBoardEnter and Enable rely on it.
  _isBoardCollisionDisabled = !enable;
  if (const auto* board = GameplayBoardService::Find()) Model().EnableCollision(board->ThrowCollider(), !enable);
}
void BaseItem::TriggerEntered(Collider&) {
  OnBoardEnter();
}
// The throw has taken too long. The item may have been knocked aside, and must be inside when the walls stop it again.
void BaseItem::OnLate() {
  Object().SetPosition(GameplayBoardService::Instance().FindPlaceInside(Object().Position()));
  OnBoardEnter();
}
void BaseItem::OnBoardEnter() {
  // Both the trigger and the timeout lead here. The first one ends the throw, and later triggers
  // change nothing.
  if (!_isBoardCollisionDisabled) return;
  Model().SetInteractable(true);
  SetBoardCollisionOnBoardEnter();
  _boardEnterTask.Destroy();
}

void BaseItem::PrepareForDestroy() {
  Register(false);
  // Has to come before the state changes, because Highlight ignores an item in WillBeDestroyed.
  Highlight(false);
  SetItemState(ItemState::WillBeDestroyed);
}

void BaseItem::HighlightForTutorial(bool highlight) {
  _rigidbody->SetKinematic(highlight);
  Model().HighlightForTutorial(highlight);
  // Ends an earlier subscription first, so that repeated calls leave one at most.
  _tutorialSelect.End();
  if (!highlight) return;
  // Moves the item 12 units along the camera's own backward axis, whichever way the camera is
  // turned.
  Object().SetPosition(Object().Position() + CameraService::Instance().GetCameraRotation() * Vec3(0, 0, -12));
  _tutorialSelect = OnSelect.Subscribe({this, [this] { Model().HighlightForTutorial(false); }});
}

void BaseItem::Remove() {
  OnBeforeRemove();
  Destroy();
}
void BaseItem::Destroy() {
  CleanUp();
  Recycle();
}
void BaseItem::LeaveLists() {
  if (GameplayBoardService::Find()) Register(false);
}
void BaseItem::CleanUp() {
  // A pooled item has already left the lists. Destroyed also comes here, so this can run for an
  // item that is in the pool.
  if (!IsInPool()) LeaveLists();
  OnBeforeDestroy();
  OnBeforeDestroy = {};
}

void BaseItem::OnRecycle() {
  PoolableObject::OnRecycle();
  // The order matters: Highlight does nothing in WillBeDestroyed, so the state is reset first. It
  // also divides the scale by 1.1, so it must come before the scale is set to 1.
  SetItemState(ItemState::Static);
  Highlight(false);
  EnableShadow(true);
  Object().SetLocalPosition(Vec3(0));
  Object().SetLocalScale(1);
  Object().SetLocalRotation(Quat(1, 0, 0, 0));
  _rigidbody->SetKinematic(true);
  SetBoardCollision(true);
  _throwSequence.Kill();
  _tutorialSelect.End();
  // Drops the listeners of this use, so they do not hear about the item's next one.
  OnSelect = {};
  OnBeforeDestroy = {};
  _boardEnterTask.Destroy();
}
}  // namespace game
