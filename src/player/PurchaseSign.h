#pragma once
#include <cstdint>

#include "player/LifeService.h"

namespace game {
// With a full sync, a phone that remembers a purchase (InventorySync::Given) tells the server so. The message has no
// field for that: the time of the last life is one second later than the phone has told before.
constexpr int64_t WithPurchaseSign(int64_t lastLifeUsedTime) {
  return lastLifeUsedTime + 1;
}
// What the server reads from it. `known` is the time that it has; each life that has come back since moves it on.
constexpr bool HasPurchaseSign(int64_t said, int64_t known) {
  return (said - known) % LifeService::RefillTimeInSeconds == 1;
}
}  // namespace game
