#pragma once
#include "database/MetaDao.h"

namespace game {
struct RiriDudaMetaEntity {
  int Id = 0;        // of the event
  int TryCount = 0;  // of all stages; 0: never joined
  int WinCount = 0;
  int Stage = 0;
  int Progress = 0;  // stars in this stage
  int64_t StageStartTime = 0;
  int64_t StageEndTime = 0;
  bool IsStageFinished = false;
  bool IsWaitingForTutorial = false;
  bool IsStageResultDialogShown = false;
  int SyncId = 0;
  bool DidSeeJoinDialogForStage = false;
  bool HasSeenInfoDialogForStage = false;
  int TryCountForStage = 0;
  int StartLevel = 0;  // the player's level when the try began
  static const TableOf<RiriDudaMetaEntity> Table;
};

class RiriDudaMetaDao final : public InUserData<RiriDudaMetaDao, MetaDao<RiriDudaMetaEntity>> {
 public:
  void RemoveEntry(int eventId) override;
};
}  // namespace game
