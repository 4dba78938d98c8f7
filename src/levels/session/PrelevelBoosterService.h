#pragma once
#include "foundation/scopes/Service.h"
#include "player/InventoryType.h"

namespace game {
// The boosters that the player takes along into a level: the choice, kept until the level begins, and what it costs.
class PrelevelBoosterService final : public Service<PrelevelBoosterService, ServiceScopeType::ApplicationScope> {
 public:
  // The level that explains it. There it is a present, chosen or not.
  static int GetUnlockLevel(InventoryType boosterType);
  // From that level on.
  static bool IsPrelevelBoosterAvailable(InventoryType boosterType);

  void SetBoostersForNextSession(bool time, bool lightning);
  void ResetBoostersForNextSession() { SetBoostersForNextSession(false, false); }

  // When a level begins: pays for the chosen ones and plays them. In their free time they play unasked, and in the
  // level that explains one it is a present.
  void TryUseBoosters();
  // Those that a streak of wins has earned fall onto the board.
  void TryCreateWinStreakBoosters();
  // How many of each kind have yet to fall.
  int ComingWinStreakBoosters() const { return _winStreakBoosters.IsRunning() ? _winStreakBoosterCount : 0; }
  // The level's timer runs up by that many seconds. A test of the server may have them written below it as well, where
  // the player has not just read them.
  void UseInGameTimeBooster(float seconds, float duration, bool mayBeWritten);

 private:
  static bool TryUseBooster(InventoryType boosterType, bool isChosen);

  bool _tryUseTimeBooster = false, _tryUseLightningBooster = false;
  Task _winStreakBoosters;
  int _winStreakBoosterCount = 0;
};
}  // namespace game
