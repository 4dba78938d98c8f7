#pragma once
#include "database/MetaDao.h"

namespace game {
struct MissionCenterMetaEntity {
  int Id = 0;               // of the event
  int ChestClaimState = 0;  // one bit for each chest
  bool IsWaitingForTutorial = false;
  int Segment = 0;
  int SyncId = 0;
  int LastSeenClaimableMissionCount = 0;
  bool IsEventFinished = false;
  bool IsEventBlocked = false;
  bool IsFirstEventConsumed = false;
  int LastSeenClaimCapableChestCount = 0;
  bool IsFingerTutorialShown = false;
  bool IsDependenciesSatisfied = false;  // the player has seen the events that its missions need; stays true
  static const TableOf<MissionCenterMetaEntity> Table;
};

class MissionCenterMetaDao final : public InUserData<MissionCenterMetaDao, MetaDao<MissionCenterMetaEntity>> {
 public:
  void RemoveEntry(int eventId) override;
};
}  // namespace game
