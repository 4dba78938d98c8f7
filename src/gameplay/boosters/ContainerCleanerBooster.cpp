/*
 * Sweeps from left to right across the tray and throws each item back onto the board as it is
 * reached. Play pauses the game and the timer and holds touches, Sweep runs on each update, and
 * OnSwept undoes the holds. FitScreen must come before Play, since it sets the start from which
 * the path is derived.
 */
#include "gameplay/boosters/ContainerCleanerBooster.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/physics/PhysicsService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/timer/GameTimerService.h"
#include "gameplay/tray/MatchService.h"
#include "system/CameraService.h"
#include "system/HapticFeedbackService.h"
#include "ui/input/InputListener.h"

namespace game {
COMPONENT(ContainerCleanerBooster);

namespace {
constexpr float Reach = 2.15f, SweepTime = 1.575f;
}

void ContainerCleanerBooster::FitScreen() {
  // Starts 2.15 beyond the left edge: a screen 10 wide gives -7.15, and the sweep ends at 7.15.
  _initialPosition = {-0.5f * CameraService::Instance().ScreenWidth() - Reach, 0, -0.55f};
  ResetPosition();
}

void ContainerCleanerBooster::Play(float speedMultiplier) {
  // Finishes an earlier sweep first. Its OnSwept would otherwise release the holds taken below.
  _sequence.Complete();
  _time = GameTimerService::Instance().Pause();
  GameManager::Instance().Pause(true);
  _touches = InputListener::Instance().Hold();
  _egoSpace = GameplaySceneStateService::Instance().EgoSpaceLock.Hold();
  GameplayPhysicsService::Instance().StartPhysics();
  GameplayPhysicsService::Instance().StopPhysicsAfterWait();
  const auto items = MatchService::Instance().GetAllItemsForCleanerBooster();
  _items.assign(items.begin(), items.end());
  for (MatchItem* item : items) item->ClearItemContainer();
  _smokeParticle1->Play();
  _smokeParticle2->Play();
  const auto end = [this] { OnSwept(); };
  _sequence = Sequence::Create(this)
                  .Append(Tween::MoveLocalTo(Object(), Axis::X, -_initialPosition.x, SweepTime).SetEase(Ease::Linear))
                  .OnUpdate({this, [this] { Sweep(); }})
                  .OnComplete({this, end})
                  .SetTimeScale(speedMultiplier);
}

void ContainerCleanerBooster::Sweep() {
  const auto& panel = GameplayUIService::Instance().BottomPanel();
  for (size_t i = 0; i < _items.size(); ++i) {
    // The index in `_items` is also that of the cell, so entries are emptied, never erased. A cell
    // is reached 2.15 ahead of the object's centre.
    if (!_items[i] || panel.Cell(int(i)).PositionX() > Object().Position().x + Reach) continue;
    // Emptied before the throw, so that no later update throws the item again.
    std::exchange(_items[i], nullptr)->ThrowToBoard({});
    if (i % 2 == 0) HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
  }
}
void ContainerCleanerBooster::OnSwept() {
  // Catches what the last update has not reached; it needs the end position, so it comes before
  // the reset.
  Sweep();
  _smokeParticle1->Stop();
  _smokeParticle2->Stop();
  ResetPosition();
  _egoSpace.Release();
  _touches.Release();
  GameManager::Instance().Pause(false);
  _time.Release();
}

void ContainerCleanerBooster::Reset() {
  _sequence.Kill();
  _touches.Release();
  _smokeParticle1->Stop();
  _smokeParticle2->Stop();
  ResetPosition();
}
}  // namespace game
