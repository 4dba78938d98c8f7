#pragma once
#include "gameplay/items/MatchItem.h"

namespace engine {
class ParticleSystem;
}

namespace game {
// An item of a live event. A tap counts at once for the event; the item then flies in an arc to the event's counter,
// which shows it on arrival. Neither goals nor the tray know such items.
class EventMatchItem final : public MatchItem {
 public:
  game::ItemClass ItemClass() const override { return game::ItemClass::EventItem; }
  void OnRecycle() override;

 protected:
  void TriggerSelectEffect() override;
  void OnBeforeRemove() override {}

 private:
  // In front of the heap.
  void MoveToTop();
  void FlyTo(Vec3 counter, Callback<> onArrival);

  Ref<ParticleSystem> _particle;  // glitters while it lies on the board
  bool _isThrown = false;         // flies faster, and over the top of the screen
  Sequence _flight;
  Subscription _boardCleared;
  FIELDS(MatchItem, _particle, _isThrown)
};
}  // namespace game
