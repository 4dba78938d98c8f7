/*
 * Holds the player's progress in one collection season as a plain row, and a DAO in the user's
 * data that adds nothing to MetaDao. The member defaults are what a newly made entity starts with.
 */
#pragma once
#include "database/MetaDao.h"

namespace game {
struct CollectionMetaEntity {
  int Id = 0;  // of the season
  int SyncId = 0;
  int RemainingCardSendLimit = 0;
  int64_t CardSendLimitWindowStartedAt = 0;
  int PityPackCounter = 0;
  bool IsWaitingForTutorial = false;
  int PrestigeCounter = 0;
  int ZombieDuckCounter = 0;
  bool IsCollectionCompleted = false;
  bool IsFinished = false;
  bool HasSeenStartDialog = false;
  // As an int, this has room for 32 bits at most.
  int CompletedButNotSeenAnimationSetIds = 0;  // one bit for each set, from 1 on
  int LastSeenDuckChestDuckCount = 0;
  int LastSeenCollectionPageDuckCount = 0;
  static const TableOf<CollectionMetaEntity> Table;
};

class CollectionMetaDao final : public InUserData<CollectionMetaDao, MetaDao<CollectionMetaEntity>> {};
}  // namespace game
