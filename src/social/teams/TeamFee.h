#pragma once
#include "foundation/Namespace.h"

namespace game {
// The coins that it costs to found a team. The player pays before the server is asked, and its answer may get lost. So
// the payment is stored as open until the server next says whether the player has a team.
class TeamFee {
 public:
  // False if the player has too few coins. While an earlier payment is open, he does not pay again.
  static bool TryPay();
  // Closes an open payment after the server has said whether the player has a team. If not, he gets his coins back.
  static void Settle(bool hasTeam);
};
}  // namespace game
