#include "player/GameplayCacheService.h"

#include "foundation/logging/LogManager.h"

namespace game {
// The names are stored and must not change, even if an event has another name by now.
std::vector<JsonField> GameplayCacheData::Fields() {
  return {{"winStreak", &WinStreak},
          {"chiefsToolStage", &ChiefsToolStage},
          {"rivetPassId", &RivetPass.Id},
          {"rivetPassState", &RivetPass.State},
          {"rivetPassProgressOnLevelStart", &RivetPassProgressOnLevelStart},
          {"jetpackRideEventId", &JetpackRide.Id},
          {"jetpackRideEventState", &JetpackRide.State},
          {"jetpackRideProgressOnLevelStart", &JetpackRideProgressOnLevelStart},
          {"jetpackRideInfoFlowTask", &JetpackRideInfoFlowTask},
          {"jetpackRideResultFlowTask", &JetpackRideResultFlowTask},
          {"keyChallengeEventId", &KeyChallenge.Id},
          {"keyChallengeEventState", &KeyChallenge.State},
          {"keyChallengeGoalType", &KeyChallengeGoalType},
          {"keyChallengeProgress", &KeyChallengeProgress},
          {"spaceTripEventId", &SpaceTrip.Id},
          {"spaceTripEventState", &SpaceTrip.State},
          {"spaceTripMultiplier", &SpaceTripMultiplier},
          {"starTournamentEventId", &HelmetRush.Id},
          {"starTournamentEventState", &HelmetRush.State},
          {"starTournamentWinStreak", &HelmetRushWinStreak},
          {"teamBattleEventId", &TeamBattle.Id},
          {"teamBattleProgress", &TeamBattleProgress},
          {"teamGoalEventId", &TeamGoal.Id},
          {"teamGoalEventState", &TeamGoal.State},
          {"teamGoalProgress", &TeamGoalProgress},
          {"treasureCaveEventId", &TreasureCave.Id},
          {"treasureCaveTryCount", &TreasureCave.State},
          {"treasureCaveWinStreak", &TreasureCaveWinStreak},
          {"itemHuntEventId", &ItemHuntEventId},
          {"itemHuntProgress", &ItemHuntProgress},
          {"itemHuntIsBoostModeActive", &ItemHuntIsBoostModeActive},
          {"superBallProgress", &SuperBallProgress},
          {"superBallCharge", &SuperBallCharge},
          {"superBallDidLoseLevelOnLatestGameplayScope", &SuperBallDidLoseLevelOnLatestGameplayScope},
          {"superBallActiveStreak", &SuperBallActiveStreak},
          {"superBallDynamicStreak", &SuperBallDynamicStreak}};
}

namespace {
using Mark = GameplayCacheData::EventMark;
struct Difference {
  std::string_view InId = "ID mismatch! Ignoring gameplay save event state.",
                   InState = "State mismatch! Ignoring gameplay save event state.";
};
bool IsSame(const Mark& saved, const Mark& now, LogTag tag, const Difference& texts = {}) {
  if (saved == now) return true;
  LogManager::Log(LogLevel::Warning, tag, saved.Id != now.Id ? texts.InId : texts.InState);
  return false;
}
}  // namespace

bool GameplayCacheService::ShouldLoadRivetPassData(int eventId, int state) const {
  return IsSame(
      RivetPass, {eventId, state}, LogTag::RivetPass,
      {"ID mismatch! Ignoring gameplay save pass state.", "State mismatch! Ignoring gameplay save pass state."});
}
bool GameplayCacheService::ShouldLoadHelmetRushData(int eventId, int state) const {
  return IsSame(HelmetRush, {eventId, state}, LogTag::HelmetRush);
}
bool GameplayCacheService::ShouldLoadJetpackRideData(int eventId, int state) const {
  return IsSame(JetpackRide, {eventId, state}, LogTag::JetpackRide);
}
bool GameplayCacheService::ShouldLoadKeyChallengeData(int eventId, int state) const {
  return IsSame(KeyChallenge, {eventId, state}, LogTag::Marathon);
}
bool GameplayCacheService::ShouldLoadSpaceTripData(int eventId, int state) const {
  return IsSame(SpaceTrip, {eventId, state}, LogTag::SpaceTrip);
}
bool GameplayCacheService::ShouldLoadTeamGoalData(int eventId, int state) const {
  return IsSame(TeamGoal, {eventId, state}, LogTag::TeamChest);
}
bool GameplayCacheService::ShouldLoadTreasureCaveData(int eventId, int tryCount) const {
  return IsSame(TreasureCave, {eventId, tryCount}, LogTag::TreasureCave,
                {.InState = "Event try count mismatch! Ignoring gameplay save event state."});
}
bool GameplayCacheService::ShouldLoadTeamBattleData(int eventId) const {
  return IsSame(TeamBattle, {eventId}, LogTag::TeamBattle);
}
bool GameplayCacheService::CanLoadItemHuntData(int eventId) const {
  return IsSame({ItemHuntEventId}, {eventId}, LogTag::ItemHunt);
}

std::string GameplayCacheService::Serialize() const {
  GameplayCacheData copy = *this;
  return JsonFields::Write(copy.Fields());
}
bool GameplayCacheService::Deserialize(std::string_view json) {
  GameplayCacheData read;
  if (!JsonFields::Read(json, read.Fields())) return false;
  static_cast<GameplayCacheData&>(*this) = read;
  _isPreviousCacheLoaded = true;
  return true;
}
void GameplayCacheService::Reset() {
  static_cast<GameplayCacheData&>(*this) = {};
  _isPreviousCacheLoaded = false;
}
}  // namespace game
