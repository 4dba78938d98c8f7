#pragma once
#include "database/MetaDao.h"

namespace game {
enum class DuckRaceState { Completed = -1, WaitingForJoin, Playing, WaitingForClaim, ClaimingWin, ClaimingLose };

struct DuckRaceMetaEntity {
  int Id = 0;        // of the event
  int TryCount = 0;  // 0: never joined
  int64_t TryStartTime = 0;
  int64_t TryEndTime = 0;
  int StartLevel = 0;  // the player's level when the try began
  int Stage = 0;
  DuckRaceState State{};
  SyncState Sync{};
  int MaxStep = 0;   // steps that win the try
  int Progress = 0;  // steps, one for each won level
  int64_t LastPassTime = 0;
  int WinCount = 0;
  bool DidSawJoinDialogForStage = false;
  int StageLevelCount = 0;  // the last two columns are not used any more
  std::string StageRewardData{};

  bool DidPlayerWon(int maxStep) const { return Progress >= maxStep; }
  void TryIncreaseProgress(int maxStep) { Progress = std::max(Progress, std::min(Progress + 1, maxStep)); }
  bool operator==(const DuckRaceMetaEntity&) const = default;
  static const TableOf<DuckRaceMetaEntity> Table;
};

class DuckRaceMetaDao final : public InUserData<DuckRaceMetaDao, MetaDao<DuckRaceMetaEntity>> {
 public:
  void RemoveEntry(int eventId) override;

 private:
  void ColumnsAdded(int before) override;
};
}  // namespace game
