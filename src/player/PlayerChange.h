#pragma once
#include <cstdint>
#include <optional>

#include "player/SocialAccountType.h"

namespace game {
// Changes from one player of this device to another. Each has a file of his own, and the player never changes while a
// file is open: what the game still writes or sends would reach the wrong one. So a change is only stored, as a whole,
// and the next start carries it out, also after a kill.
//   PlayerChange::SignIn(answer.userid(), SocialAccountType::Google);
//   if (PlayerChange::IsStored()) ScopeManager::Instance().WaitAndRestart();
struct PlayerChange {
  enum class Reason { SignIn = 1, SignOut = 2, NoProgress = 3, Deleted = 4 };

  int64_t To = 0;     // 0: a newcomer, who is to log in
  int64_t Old = 0;    // who plays again when `To` signs out
  int64_t Guest = 0;  // who plays here without an account; he comes back when all others have signed out
  int64_t Left = 0;   // who has played until now
  SocialAccountType Account = SocialAccountType::None;
  Reason Why = Reason::SignIn;

  // Whether the player has signed in. Others are guests, whom the server knows by their device alone.
  static bool HasAccount();
  // Whether he has played here without an account until another player has signed in.
  static bool IsFormerGuest(int64_t userId);

  static void SignIn(int64_t userId, SocialAccountType account);
  static void SignOut();
  // Goes back to the player before, because the progress of the one who has just signed in could not be loaded, or
  // because he is banned. False if there is nobody to go back to, or no room on the disk for the change.
  [[nodiscard]] static bool GoBack();
  // Leaves the present player, because the server has deleted him. False if nobody else has played here.
  [[nodiscard]] static bool LeaveDeleted();

  // Whether the next start will find a change. One that the disk has refused is forgotten.
  [[nodiscard]] static bool IsStored();
  // Carries out the stored change, before any player's data is open. Nothing if none was stored.
  static std::optional<PlayerChange> CarryOut();
};
}  // namespace game
