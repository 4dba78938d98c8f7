#pragma once
#include "foundation/scopes/Service.h"
#include "player/InventoryType.h"

namespace game {
// The boosters that the player takes along into a level: the choice, kept until the level begins, and what it costs.
class PrelevelBoosterService final : public Service<PrelevelBoosterService, ServiceScopeType::ApplicationScope> {
 public:
  // The level that introduces the booster. There it is free, chosen or not.
  static int GetUnlockLevel(InventoryType boosterType);
  // True from that level on.
  static bool IsPrelevelBoosterAvailable(InventoryType boosterType);

  void SetBoostersForNextSession(bool time, bool lightning);
  void ResetBoostersForNextSession() { SetBoostersForNextSession(false, false); }

  // Call when a level begins. Spends the chosen boosters and plays them. Boosters that are unlimited at the moment play
  // without being chosen, and so does the one that this level introduces.
  void TryUseBoosters();
  // Drops the boosters that a streak of wins has earned onto the board.
  void TryCreateWinStreakBoosters();
  // How many of each kind have yet to fall.
  int ComingWinStreakBoosters() const { return _winStreakBoosters.IsRunning() ? _winStreakBoosterCount : 0; }
  // Raises the level's timer by `seconds` within `duration` seconds. `mayBeWritten` allows a test of the server to show
  // them below the timer as well; after an offer the player has just read them.
  void UseInGameTimeBooster(float seconds, float duration, bool mayBeWritten);

 private:
  static bool TryUseBooster(InventoryType boosterType, bool isChosen);

  bool _tryUseTimeBooster = false, _tryUseLightningBooster = false;
  Task _winStreakBoosters;
  int _winStreakBoosterCount = 0;
};
}  // namespace game
