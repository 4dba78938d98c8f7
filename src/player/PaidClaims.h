#pragma once
#include <string>
#include <string_view>

namespace game {
// What an event has paid, for the time in which the player's record of it is gone because only the server can tell how
// far he is. A server that has missed a claim would let him make it again.
//   PaidClaims("jetpack_ride", eventId).Keep(meta->ClaimStates);
class PaidClaims {
 public:
  PaidClaims(std::string_view event, int eventId);

  // In the event's own numbers, or a bit for each step; 0 where nothing was kept.
  void Keep(int64_t claims) const;
  int64_t Kept() const;

 private:
  const std::string _key;  // in the player's table of keys and values
};
}  // namespace game
