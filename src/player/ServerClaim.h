#pragma once
#include "player/ClaimService.h"

namespace game {
// A claim that the game server has to confirm. The server may have marked it although its answer got lost, so the game
// notes the claim before it is sent, and grants it with whatever first shows it as claimed: the answer, or any later
// state of the event. What is paid is never paid again, also where the server has forgotten it.
//   const ServerClaim claim("team_chest", eventId, chest);
//   claim.Ask();                                           // then send the command
//   claim.OnEnded(true);                                   // the answer grants it, or got lost
//   claim.TryGrant(rewards, [&] { ... }, rules);           // the answer says so, or a later state does
//   claim.Forget();                                        // the server has refused
class ServerClaim {
 public:
  ServerClaim(std::string_view event, int64_t eventId, int step);

  // Before its command is sent.
  void Note() const;
  // The same for what another device of the player may claim as well. As long as no try can have got through, a state
  // that shows it as claimed tells of that device, and brings nothing here. Each call is followed by one of OnEnded, or
  // of Forget.
  void Ask() const;
  bool IsFirstTry() const;
  // Its command was answered, or has failed. `mayBeGranted`: as far as anybody knows, the server has agreed.
  void OnEnded(bool mayBeGranted) const;
  // The server's record shows that nobody has claimed it yet. Only a try that is on its way may still get through.
  void OnUnclaimed() const;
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
