#pragma once
#include <string>
#include <string_view>

#include "foundation/helpers/JsonFields.h"
#include "foundation/scopes/Service.h"

namespace game {
// What a level puts at risk, as it was before the level began. Each value belongs to the feature that it is named
// after.
struct GameplayCacheData {
  // Names the event to which the values after it belong, and the event's state then. Another event must not take them.
  struct EventMark {
    int Id = 0, State = 0;
    bool operator==(const EventMark&) const = default;
  };

  int WinStreak = 0;
  int ChiefsToolStage = 0;  // of the crown rush
  EventMark RivetPass;
  int RivetPassProgressOnLevelStart = 0;
  EventMark JetpackRide;
  int JetpackRideProgressOnLevelStart = 0;
  bool JetpackRideInfoFlowTask = false, JetpackRideResultFlowTask = false;
  EventMark KeyChallenge;  // the marathon
  int KeyChallengeGoalType = 0, KeyChallengeProgress = 0;
  EventMark SpaceTrip;
  int SpaceTripMultiplier = 0;
  EventMark HelmetRush;
  int HelmetRushWinStreak = 0;
  EventMark TeamBattle;
  int TeamBattleProgress = 0;
  EventMark TeamGoal;  // the team chest
  int TeamGoalProgress = 0;
  EventMark TreasureCave;  // its state is the count of tries
  int TreasureCaveWinStreak = 0;
  int ItemHuntEventId = 0, ItemHuntProgress = 0;
  bool ItemHuntIsBoostModeActive = false;
  int SuperBallProgress = 0;
  float SuperBallCharge = 0;
  bool SuperBallDidLoseLevelOnLatestGameplayScope = false;
  int SuperBallActiveStreak = 0, SuperBallDynamicStreak = 0;

  // The values with the names that they have in the save of a level.
  std::vector<JsonField> Fields();
};

// Where those values wait while the player is in a level. Most features take the stored value away when a level begins
// and give it back when it is won, so that nobody saves a streak by closing the game. A level that was killed brings
// them along when it goes on. This service outlives a login, which replaces the player's data.
class GameplayCacheService final : public Service<GameplayCacheService, ServiceScopeType::ApplicationScope>,
                                   public GameplayCacheData {
 public:
  // Each event says at the start of a level which one it is.
  void SetRivetPassInfo(int eventId, int state) { RivetPass = {eventId, state}; }
  void SetHelmetRushEventInfo(int eventId, int state) { HelmetRush = {eventId, state}; }
  void SetJetpackRideEventInfo(int eventId, int state) { JetpackRide = {eventId, state}; }
  void SetKeyChallengeEventInfo(int eventId, int state, int goalType) {
    KeyChallenge = {eventId, state};
    KeyChallengeGoalType = goalType;
  }
  void SetSpaceTripEventInfo(int eventId, int state) { SpaceTrip = {eventId, state}; }
  void SetTeamBattleEventInfo(int eventId) { TeamBattle = {eventId}; }
  void SetTeamGoalEventInfo(int eventId, int state) { TeamGoal = {eventId, state}; }
  void SetTreasureCaveEventInfo(int eventId, int tryCount) { TreasureCave = {eventId, tryCount}; }

  // When a killed level goes on, each event asks whether the values are its own.
  bool ShouldLoadRivetPassData(int eventId, int state) const;
  bool ShouldLoadHelmetRushData(int eventId, int state) const;
  bool ShouldLoadJetpackRideData(int eventId, int state) const;
  bool ShouldLoadKeyChallengeData(int eventId, int state) const;
  bool ShouldLoadSpaceTripData(int eventId, int state) const;
  bool ShouldLoadTeamGoalData(int eventId, int state) const;
  bool ShouldLoadTreasureCaveData(int eventId, int tryCount) const;
  bool ShouldLoadTeamBattleData(int eventId) const;
  bool CanLoadItemHuntData(int eventId) const;

  // Whether the values come from the save of a level that was killed.
  bool IsPreviousCacheLoaded() const { return _isPreviousCacheLoaded; }
  std::string Serialize() const;
  // False, and nothing changes, if the text is no such record.
  [[nodiscard]] bool Deserialize(std::string_view json);
  // Called before a new level.
  void Reset() override;

 private:
  bool _isPreviousCacheLoaded = false;
};
}  // namespace game
