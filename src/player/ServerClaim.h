#pragma once
#include "player/ClaimService.h"

namespace game {
// A claim that the game server has to confirm. The server may have marked it although its answer got lost, so the game
// notes the claim before it is sent, and grants it with whatever first shows it as claimed: the answer, or any later
// state of the event. What is paid is never paid again, also where the server has forgotten it.
//   const ServerClaim claim("team_chest", eventId, chest);
//   claim.Note();                                          // then send the command
//   claim.TryGrant(rewards, [&] { ... }, rules);           // the answer says so, or a later state does
//   claim.Forget();                                        // the server has refused
class ServerClaim {
 public:
  ServerClaim(std::string_view event, int64_t eventId, int step);

  void Note() const;
  // Grants what has been noted, once. False where nothing was: another device has claimed it, or this one has it
  // already.
  bool TryGrant(std::span<const RewardData> rewards, const std::function<void()>& mark, const ClaimRules& rules) const;
  void Forget() const;
  // It was granted, whatever the event's record says.
  bool IsPaid() const;
  // It was asked for, and nobody has said yet whether it was granted.
  bool IsNoted() const;

 private:
  const std::string _key;  // in the player's table of keys and values
};
}  // namespace game
