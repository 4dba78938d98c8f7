#pragma once
#include <cstdint>
#include <optional>

#include "player/SocialAccountType.h"

namespace game {
// From one player of this device to another. Each has a file of his own, and nobody becomes somebody else while a file
// is open: what the game still writes or sends would reach the wrong player. So a change is only stored, as a whole, and
// the next start carries it out, also where the game was killed before.
//   PlayerChange::SignIn(answer.userid(), SocialAccountType::Google);
//   ScopeManager::Instance().WaitAndRestart();
struct PlayerChange {
  enum class Reason { SignIn = 1, SignOut = 2, NoProgress = 3, Deleted = 4 };

  int64_t To = 0;     // 0: a newcomer, who is to log in
  int64_t Old = 0;    // who plays again when `To` signs out
  int64_t Guest = 0;  // who plays here without an account; he comes back when all others have signed out
  int64_t Left = 0;   // who has played until now
  SocialAccountType Account = SocialAccountType::None;
  Reason Why = Reason::SignIn;

  // Others are guests, whom the server knows by their device alone.
  static bool HasAccount();

  static void SignIn(int64_t userId, SocialAccountType account);
  static void SignOut();
  // The progress of somebody who has just signed in could not be had. False where there is nobody to go back to.
  [[nodiscard]] static bool GoBack();
  // The server has deleted the present player. False where nobody else has played here.
  [[nodiscard]] static bool LeaveDeleted();

  // Before anybody's data is open. Nothing where none was stored.
  static std::optional<PlayerChange> CarryOut();
};
}  // namespace game
