#pragma once
#include <array>
#include <vector>

#include "database/dao/events/MissionDaos.h"

namespace game {
constexpr int MissionStageCount = 5, MaxMissionStage = MissionStageCount - 1;

// A mission of the current event. It has a goal in each stage.
struct MissionEntry {
  MissionType Type{};
  std::array<int, MissionStageCount> Goals{};
  int Progress = 0;
  int LastClaimedStage = -1;

  bool IsCompletedForStage(int stage) const { return Progress >= Goals.at(size_t(stage)); }
  bool IsClaimedForStage(int stage) const { return LastClaimedStage >= stage; }
  bool IsCompleted() const { return IsCompletedForStage(MaxMissionStage); }
};

// How far the player is with all missions, and with the chests that stand after the stages. A chest can be claimed when
// all missions of its stage are claimed; it is within reach when all of these are completed.
struct MissionCenterStages {
  std::vector<MissionEntry> Missions;  // never empty while the event is played
  int ClaimedChests = 0;               // one bit for each

  // The first stage with a mission that is not claimed; 5 if there is none, -1 without missions.
  int CurrentStage() const;
  // How many stages are completed in a row from the first one.
  int CapableStage() const;
  int CompletedMissionCount(int stage) const;
  // Missions of the current stage.
  int ClaimedMissionCount() const;
  int ClaimableMissionCount() const;
  bool IsAllMissionsCompleted() const { return CapableStage() == MissionStageCount; }
  bool IsAllMissionsClaimed() const { return CurrentStage() == MissionStageCount; }
  bool CanCompleteCurrentStage() const;

  bool IsChestClaimed(int chest) const { return ClaimedChests & 1 << chest; }
  bool IsChestClaimable(int chest) const { return !IsChestClaimed(chest) && chest < CurrentStage(); }
  bool IsChestClaimCapable(int chest) const { return !IsChestClaimed(chest) && chest < CapableStage(); }
  bool AreAllChestsClaimed() const { return ClaimedChests == (1 << MissionStageCount) - 1; }
  std::vector<int> ClaimableChests() const { return ChestsBelow(CurrentStage()); }
  // Whether neither a chest nor the missions that lead to one are left to claim.
  bool IsNothingLeft() const { return !CanCompleteCurrentStage() && ClaimableChests().empty(); }
  std::vector<int> ClaimCapableChests() const { return ChestsBelow(CapableStage()); }

 private:
  std::vector<int> ChestsBelow(int stage) const;
};
}  // namespace game
