#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
struct SuperBallMetaEntity {
  int Id = 0;
  int Progress = 0;  // levels won towards the next activation
  int ActivationCount = 0;
  bool IsWaitingForTutorial = false;
  int SyncId = 0;
  bool IsWaitingForFingerTutorial = false;
  bool DidSeenActivationAnimation = false;
  int ActiveLevelStreak = 0;   // levels won in a row while the ball is active
  int DynamicLevelStreak = 0;  // levels won in a row, by which the next ones are tuned
  static const TableOf<SuperBallMetaEntity> Table;
};

// The state of the super ball, in a single row.
class SuperBallMetaDao final : public InUserData<SuperBallMetaDao, DefaultCachedDao<SuperBallMetaEntity>> {
 public:
  Rows GetEntitiesOrderedById() { return Select("ORDER BY id DESC"); }
};
}  // namespace game
