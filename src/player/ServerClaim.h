#pragma once
#include "player/ClaimService.h"

namespace game {
// A claim that the game server has to confirm. The server may have marked it although its answer got lost, so the game
// notes the claim before it is sent, and grants it with whatever first shows it as claimed: the answer, or any later
// state of the event. What is paid is never paid again, even if the server has forgotten it.
//   const ServerClaim claim("team_chest", eventId, chest);
//   claim.Ask();                                           // then send the command
//   claim.OnEnded(true);                                   // the answer grants it, or got lost
//   claim.TryGrant(rewards, [&] { ... }, rules);           // the answer says so, or a later state does
//   claim.Forget();                                        // the server has refused
class ServerClaim {
 public:
  ServerClaim(std::string_view event, int64_t eventId, int step);

  // Called before its command is sent, and when the server has agreed: another answer may have deleted the note.
  void Note() const;
  // The same for a claim that another device of the player may make as well. As long as no try of this device can have
  // got through, a state that shows it as claimed is due to the other device, and brings nothing here. Each call must
  // be followed by one of OnEnded or Forget.
  void Ask() const;
  bool IsFirstTry() const;
  // Called when its command was answered or has failed. `mayBeGranted`: the server has agreed, or may have done so.
  void OnEnded(bool mayBeGranted) const;
  // The server's record shows that nobody has claimed it yet. Only a try that is on its way may still get through.
  void OnUnclaimed() const;
  // Grants what has been noted, once. False if nothing was noted: another device has claimed it, or this one has it
  // already.
  bool TryGrant(std::span<const RewardData> rewards, const std::function<void()>& mark, const ClaimRules& rules) const;
  void Forget() const;
  // Whether it was granted, whatever the event's record says.
  bool IsPaid() const;
  // Whether it was asked for, and nobody has said yet whether it was granted.
  bool IsNoted() const;

 private:
  const std::string _key;  // in the player's table of keys and values
};
}  // namespace game
