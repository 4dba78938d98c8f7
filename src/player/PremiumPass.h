#pragma once
#include <cstdint>

#include "foundation/scopes/Service.h"

namespace game {
// Who has bought the season pass that runs now: he has more lives, and a golden name. It reads what the pass has
// stored, so that nobody has to know the pass itself.
class PremiumPass final : public Service<PremiumPass, ServiceScopeType::ApplicationScope> {
 public:
  // Whether the player has. No while no player's data is open.
  static bool IsActive();
  static bool IsAnyPassRunning();
  static bool IsRunningPass(int id);
  // Whether anybody has, the player himself included. `activePassId` stands in the server's record of him, which for
  // the player himself may be old.
  static bool HasGoldenName(int64_t userId, int activePassId);

  // Raised by the pass, once all is stored: the player has bought it, or another one runs.
  Event<> Changed;
};
}  // namespace game
