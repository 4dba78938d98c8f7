#pragma once
#include <cstdint>

#include "foundation/scopes/Service.h"

namespace game {
// Tells whether a player has the premium pass of the season that runs now, which brings more lives and a golden name.
// It reads what the pass has stored, so that nobody has to know the pass itself.
class PremiumPass final : public Service<PremiumPass, ServiceScopeType::ApplicationScope> {
 public:
  // Whether the player has it. False while no player's data is open.
  static bool IsActive();
  static bool IsAnyPassRunning();
  static bool IsRunningPass(int id);
  // The same for any player. `activePassId` comes from the server's record of him; for the player himself it may be
  // old, and is not used.
  static bool HasGoldenName(int64_t userId, int activePassId);

  // Raised by the pass, once all is stored: the player has bought it, or another one runs.
  Event<> Changed;
};
}  // namespace game
