#pragma once
#include "database/MetaDao.h"

namespace game {
struct ItemHuntMetaEntity {
  int Id = 0;  // of the event
  int SyncId = 0;
  int BoostedProgress = 0;  // the score is the sum of both
  int NonBoostedProgress = 0;
  int CollectedItemCount = 0;
  int TotalBoostBarProgress = 0;
  int64_t BoostEndTime = 0;
  int64_t GroupId = 0;  // of the players who compete
  bool IsWaitingForFingerTutorial = false;
  bool IsWaitingForBoostModeTutorial = false;
  bool IsWaitingForGameplayTutorial = false;
  bool IsJoinedToChallenge = false;
  bool IsFinished = false;
  int LastSeenRank = 0;
  int LastSeenNonBoostedProgress = 0;
  int LastSyncedProgress = 0;  // the score when the device was last online
  static const TableOf<ItemHuntMetaEntity> Table;
};

class ItemHuntMetaDao final : public InUserData<ItemHuntMetaDao, MetaDao<ItemHuntMetaEntity>> {};
}  // namespace game
