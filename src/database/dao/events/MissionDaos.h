#pragma once
#include "database/DaoBase.h"
#include "database/DataScopes.h"

namespace game {
// What the mission center asks for. The numbers are the server's.
enum class MissionType {
  NotImplemented,  // an unknown number
  EarnHelmetRushProgress,
  ReachSpaceTripStage,
  ReachMarathonStage,
  CollectMarathonKeys,
  WinDiviVoriStage,
  WinRiriDudaStage,
  ReachJetpackRideCheckpoint,
  WinLevels,
  WinLevelsOnFirstTry,
  CollectStars,
  WinLevelsWith3Stars,
  EarnCoins,
  WinHardLevels,
  WinSuperHardLevels
};

// Whether the mission asks how far the player has come in another event. Its progress is then the place that he has
// reached there, and not a sum of gains.
bool AsksHowFar(MissionType type);

// How far the player is with one mission of an event.
struct MissionCenterMissionMetaEntity {
  std::optional<int> Id{};
  int EventId = 0;
  game::MissionType MissionType{};
  int MissionProgress = 0;
  int LastClaimedStage = -1;  // -1: none
  static const TableOf<MissionCenterMissionMetaEntity> Table;
};
class MissionCenterMissionMetaDao final
    : public InUserData<MissionCenterMissionMetaDao, AutoIncrementDao<MissionCenterMissionMetaEntity>> {
 public:
  Rows GetEventsMissions(int eventId) { return Select("WHERE event_id=? ORDER BY id", {eventId}); }
  Row GetMission(int eventId, MissionType type) {
    return SelectFirst("WHERE event_id=? AND mission_type=?", {eventId, int(type)});
  }
  void DeleteByEventId(int eventId) { Delete("event_id=?", {eventId}); }
};

// Progress from before an event, which the event takes over when it begins.
struct MissionCenterPreEventEntity {
  std::optional<int> Id{};
  int64_t Timestamp = 0;
  game::MissionType MissionType{};
  int Progress = 0;
  static const TableOf<MissionCenterPreEventEntity> Table;
};
class MissionCenterPreEventDao final
    : public InUserData<MissionCenterPreEventDao, AutoIncrementDao<MissionCenterPreEventEntity>> {
 public:
  void AddProgressEntry(MissionType type, int progress, int64_t timestamp);
  // The sum of the entries since `startTime`, or the newest one if the mission AsksHowFar.
  int GetTotalProgress(MissionType type, int64_t startTime);
  void ResetMissionProgress(MissionType type) { Delete("mission_type=?", {int(type)}); }
  void DeleteAllProgressEntries() { Delete("TRUE", {}); }
};
}  // namespace game
