#pragma once
#include <string>
#include <string_view>

namespace game {
// Keeps what an event has paid apart from the player's record of the event. When that is deleted and comes from the
// server again, a server that has missed a claim would let him make it a second time.
//   PaidClaims("jetpack_ride", eventId).Keep(meta->ClaimStates);
class PaidClaims {
 public:
  PaidClaims(std::string_view event, int eventId);

  // `claims` are in the event's own numbers, or have a bit for each step. Kept returns 0 if nothing was kept.
  void Keep(int64_t claims) const;
  int64_t Kept() const;

 private:
  const std::string _key;  // in the player's table of keys and values
};
}  // namespace game
