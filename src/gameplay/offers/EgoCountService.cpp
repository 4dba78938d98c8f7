/*
 * Adds to or takes from a stored count and fires its event, once a timer has passed seven seconds.
 */
#include "gameplay/offers/EgoCountService.h"

#include "gameplay/timer/GameTimerService.h"

namespace game {
void EgoCountService::Change(const Count& count, int by, const Event<>& event) {
  constexpr float earliestOffer = 7;  // seconds of play
  const auto* timer = GameTimerService::Find();
  if (!timer || timer->GetElapsedTime() < earliestOffer) return;
  count.Set(count() + by);
  event();
}
}  // namespace game
