#pragma once
#include "database/MetaDao.h"

namespace game {
struct HelmetRushMetaEntity {
  int Id = 0;              // of the event
  int HelmetProgress = 0;  // the score
  int WinStreak = 0;
  int Rank = 0;
  bool IsWaitingFingerTutorial = false;
  bool IsWaitingMarathonTutorial = false;
  int SyncId = 0;
  bool HasSeenInfoDialog = false;
  bool IsJoinedToChallenge = false;
  bool IsRankRewardClaimed = false;
  int LastClaimedMarathonStep = 0;
  int LastSeenProgress = 0;
  bool IsMarathonActive = false;  // the event also rewards steps
  int Segment = 0;
  int64_t GroupId = 0;  // of the players who compete
  int LastSeenClaimableMarathonRewardCount = 0;
  int LastSyncedProgress = 0;
  bool IsClaimabilityConfirmed = false;
  static const TableOf<HelmetRushMetaEntity> Table;
};

class HelmetRushMetaDao final : public InUserData<HelmetRushMetaDao, MetaDao<HelmetRushMetaEntity>> {
 private:
  void Opened() override;
};
}  // namespace game
