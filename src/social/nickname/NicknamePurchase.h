#pragma once
#include <string>

#include "engine/core/Callback.h"
#include "foundation/Namespace.h"

namespace game {
// A change of the nickname at its price. The coins are taken before the server is asked, and come back when it refuses.
// A purchase whose answer the game has not lived to hear is asked for again by the next home screen.
class NicknamePurchase {
 public:
  // Returns false and asks nobody where the player has too few coins.
  static bool TryStart(const std::string& nickname, const std::string& triggerReason, const Callback<>& onSuccess,
                       const Callback<>& onFail);
  static void TryResume();
};
}  // namespace game
