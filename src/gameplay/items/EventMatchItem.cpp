/*
 * Plays what happens when an event item is tapped. TriggerSelectEffect takes it off the board and
 * counts it for the event at once, then FlyTo sends it along a curve to the counter in the top
 * panel. On arrival the counter is updated and the item goes back to its pool. If the board is
 * cleared during the flight, the item is destroyed instead; either way OnRecycle ends the flight
 * and the subscription.
 */
#include "gameplay/items/EventMatchItem.h"

#include <AudioTags.h>

#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/helpers/BezierUtils.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/board/GameplaySpeedService.h"
#include "gameplay/effects/ParticleService.h"
#include "gameplay/hud/GameplayEventItemCounter.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/EventItem.h"
#include "gameplay/items/ItemModel.h"
#include "system/AudioService.h"
#include "system/CameraService.h"

namespace game {
COMPONENT(EventMatchItem);

// Requires an event that lists this item type and has Collect set, and a top panel with a counter
// for it.
void EventMatchItem::TriggerSelectEffect() {
  const EventItem& event = *EventItem::Find(ItemType());
  // Makes the body kinematic, so physics does not pull against the flight.
  Enable(false);
  EnableShadow(false);
  _particle->Stop();
  AudioService::Instance().Play(AudioTag::Gameplay_Key_Collect);
  const Ref<GameplayEventItemCounter> counter = GameplayUIService::Instance().TopPanel().CounterOf(event);
  event.Collect();
  // Raised now and lowered on arrival, just before the counter updates, to account for the item in
  // flight.
  counter->IncreaseDelayedCount();
  FlyTo(counter->GetIconPosition(), {this, [counter] {
    counter->DecreaseDelayedCount();
    counter->UpdateCounter();
  }});
}

void EventMatchItem::MoveToTop() {
  // With the heap's top at 6 and the item at 3, it moves 5.5 units towards the camera. An item
  // already more than 2.5 above the heap stays put.
  const float height = GameplayBoardService::Instance().GetMaxY() + 2.5f - Object().Position().y;
  if (height <= 0) return;
  Object().SetPosition(Object().Position() + CameraService::Instance().GetCameraRotation() * Vec3(0, 0, -height));
}

// The arc swings out to the other side of the screen.
void EventMatchItem::FlyTo(Vec3 counter, Callback<> onArrival) {
  // Comes first because the path starts from the raised position.
  MoveToTop();
  const auto& camera = CameraService::Instance();
  const Vec3 start = Object().Position();
  const float side = start.x < 0 ? 0.5f : -0.5f;
  const float height = _isThrown ? 15 : (start.y + counter.y) / 2;
  const Vec3 swing{camera.ScreenWidth() * side, height, -camera.ScreenHeight() / 2};
  const auto path = BezierUtils::CalculateCubicBezierPath(start, swing, counter, 25);
  // Time grows with the path, so speed is alike for near and far items: a length of 20 takes 0.95
  // seconds, or 0.75 if thrown, before the time scale.
  const float seconds = BezierUtils::CalculateLength(path) * (_isThrown ? 0.0375f : 0.0475f);
  const Vec3 pose{-112.76f, -8.87f, _isThrown ? 170.84f : -3.13f};

  const auto arrive = [this, counter, onArrival] {
    onArrival();
    ParticleService::Instance().Burst(MergeParticlePath, counter);
    // Last, because recycling kills the sequence that is calling this.
    Remove();
  };
  // The item grows for the first quarter of the flight and shrinks for the rest. It turns into its
  // pose while the model below it spins three times, so the two rotations do not overwrite each
  // other.
  _flight = Sequence::Create(this)
                .Append(Tween::Follow(Object(), path, seconds).SetEase(Ease::InSine))
                .Join(Sequence::Create(this)
                          .Append(Tween::ScaleTo(Object(), 2.25f, 0.25f * seconds).SetEase(Ease::InSine))
                          .Append(Tween::ScaleTo(Object(), 0.575f, 0.75f * seconds).SetEase(Ease::OutSine)))
                .Join(Tween::TurnLocalTo(Object(), FromEuler(pose), 0.25f * seconds).SetEase(Ease::OutSine))
                .Join(Tween::TurnBy(Model().Object(), {0, 360, 0}, seconds / 3).SetEase(Ease::Linear).SetLoops(3))
                .SetTimeScale(GameplaySpeedService::Instance().CollectibleCollectSpeedMultiplier())
                .OnComplete({this, arrive});
  // Enable(false) has taken the item off the board, so it listens for the clearing itself.
  _boardCleared = GameplayBoardService::Instance().OnBoardClear.Subscribe({this, [this] { Destroy(); }});
}

void EventMatchItem::OnRecycle() {
  MatchItem::OnRecycle();
  // A reused item must not be moved by its old flight or destroyed by an old subscription.
  _flight.Kill();
  _boardCleared.End();
}
}  // namespace game
