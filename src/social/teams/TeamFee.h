#pragma once
#include "foundation/Namespace.h"

namespace game {
// What it costs to found a team. The player pays before the server is asked, whose answer may get lost, or come when
// the game is gone. So it is noted together with the payment that a team is due, and whatever the server says next of
// the player's team settles it.
class TeamFee {
 public:
  // False where he has too few coins. Who has paid, and has got no team yet, does not pay again.
  static bool TryPay();
  // The server has said, after it was asked to found the team, whether he has one. Otherwise he gets his coins back.
  static void Settle(bool hasTeam);
};
}  // namespace game
