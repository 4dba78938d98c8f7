/*
 * Sends the inventory to the server, after a ping if one is needed and there is a server to answer
 * it.
 */
#include "social/account/TellInventory.h"

#include "backend/GameBackendService.h"
#include "engine/core/Clock.h"
#include "player/InventoryService.h"

namespace game {
Routine TellInventory(Callback<> onSuccess, Callback<> onFailure) {
  constexpr float longestPing = 13;
  auto& backend = GameBackendService::Instance();
  if (backend.IsPingNeeded && GameBackendService::IsThereServer()) {
    backend.Ping();
    // When the time is up the inventory is sent all the same, so one of the callbacks can still
    // follow.
    const double end = Clock::Instance().RealTime() + longestPing;
    while (backend.IsPingNeeded && Clock::Instance().RealTime() < end) co_await NextFrame();
  }
  InventoryService::Instance().SendInventoryToBackend(std::move(onSuccess), std::move(onFailure));
}
}  // namespace game
