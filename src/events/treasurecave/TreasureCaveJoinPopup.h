#pragma once
#include "events/treasurecave/TreasureCaveData.h"

namespace game {
struct TreasureCaveMetaEntity;

// Decides when the invitation into the treasure cave opens by itself: once after each try, and again, as often as the
// event wants, if the player has seen it and has not entered.
class TreasureCaveJoinPopup {
 public:
  using Behaviour = TreasureCaveJoinFlowShowBehaviourType;

  bool IsDue(const TreasureCaveData& event, const TreasureCaveMetaEntity& meta) const;
  // The player has begun a level, or won one. `isWaiting`: he could have entered the cave before.
  void CountLevel(Behaviour what, const TreasureCaveData& event, TreasureCaveMetaEntity& meta, bool isWaiting) const;
  void OnDialogShown(TreasureCaveMetaEntity& meta);
  void OnShownByItself(const TreasureCaveData& event, TreasureCaveMetaEntity& meta);

 private:
  bool _hasSeenDialog = false, _hasShownItself = false;  // since the game began
};
}  // namespace game
