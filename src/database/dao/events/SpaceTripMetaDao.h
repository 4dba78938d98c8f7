#pragma once
#include "database/MetaDao.h"

namespace game {
struct SpaceTripMetaEntity {
  int Id = 0;  // of the event
  int Segment = 0;
  int TotalProgress = 0;  // score on the board
  int BallCount = 0;      // balls that the player has yet to play
  int LastClaimedStep = 0;
  bool IsExtraBallRewardClaimed = false;  // the reward for balls that are left at the end
  int WinStreak = 0;
  bool IsFirstEventInLifetime = false;
  game::SyncState SyncState{};
  int SyncId = 0;
  int AutoShownDialogCount = 0;
  int LastDialogSeenLevel = 0;  // the player's level when he last saw the dialog
  bool HasSeenInfoDialog = false;
  static const TableOf<SpaceTripMetaEntity> Table;
};

class SpaceTripMetaDao final : public InUserData<SpaceTripMetaDao, MetaDao<SpaceTripMetaEntity>> {};
}  // namespace game
