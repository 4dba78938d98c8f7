#pragma once
#include "foundation/Namespace.h"

namespace game {
// Notices when a player who has signed in with Apple takes the game's access to that account back, in the settings of
// his iPhone. He stays signed in, and the game only stops asking. Other phones have no such sign-in.
class AppleSignInUtils {
 public:
  static bool IsAppleSignInAvailable();
  // Called at each start. Asks only players for whom the flag was set.
  static void CheckSignInWithAppleState();
  static void SetAppleSignInFlag(bool isSet);

 private:
  static void ObserveSignInWithAppleAccessRevocation();
  static void RemoveSignInWithAppleObserver();
  static void OnSignInWithAppleAccessRevoke();
};
}  // namespace game
