#pragma once
#include "database/MetaDao.h"

namespace game {
struct TeamBattleMetaEntity {
  int Id = 0;  // of the event
  int UserProgress = 0;
  int TeamProgress = 0;
  int LastClaimedMarathonStep = 0;
  bool AreRankRewardsClaimed = false;
  int64_t ContributedTeamId = 0;
  int Segment = 0;
  bool IsWaitingForDialogTutorial = false;
  bool IsTeamJoinedToEvent = false;
  int SyncId = 0;
  int LastSeenProgress = 0;
  int LastSeenTeamRank = 0;  // -1: none yet; the same for the next field
  int LastSeenClaimableMarathonRewardCount = 0;
  int LastSyncedProgress = 0;
  bool IsFingerTutorialShown = false;
  bool HasSeenInfoDialog = false;
  static const TableOf<TeamBattleMetaEntity> Table;
};

class TeamBattleMetaDao final : public InUserData<TeamBattleMetaDao, MetaDao<TeamBattleMetaEntity>> {};
}  // namespace game
