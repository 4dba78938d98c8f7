#include "player/FailCounts.h"

#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"

namespace game {
namespace {
constexpr float SpaceFailMinTime = 7, QuitFailMinTime = 20, KilledFlagMinTime = 10;

UserPropertiesDao& Player() {
  return UserPropertiesDao::Instance();
}
void Increase(const UserPropertiesDao::Property<int>& count) {
  count.Set(count() + 1);
}
}  // namespace

void FailCounts::Count(LevelEndReason reason, float elapsedSeconds) {
  const float minTime = reason == LevelEndReason::FailSpace  ? SpaceFailMinTime
                        : reason == LevelEndReason::FailQuit ? QuitFailMinTime
                                                             : 0;
  if (elapsedSeconds < minTime)
    return LogManager::LogWarning(
        LogTag::Level,
        "Level won't be counted as fail because of short time! Elapsed time: {0:.2f}s, Target time: {1}s",
        elapsedSeconds, minTime);
  const auto* ofReason = reason == LevelEndReason::FailTime    ? &Player().FailTimeCount
                         : reason == LevelEndReason::FailSpace ? &Player().FailSpaceCount
                         : reason == LevelEndReason::FailQuit  ? &Player().FailQuitCount
                                                               : nullptr;
  if (!ofReason) return;
  Increase(Player().FailCount);
  Increase(*ofReason);
}

void FailCounts::MarkAsLeft(float elapsedSeconds) {
  if (elapsedSeconds < KilledFlagMinTime)
    return LogManager::LogWarning(
        LogTag::Gameplay, "Gameplay kill flag won't be set! Elapsed time: {0:.2f}s, Target time: 10s", elapsedSeconds);
  Player().LastSessionKilledOnGameplay.Set(true);
  LogManager::LogInfo(LogTag::Gameplay, "Gameplay kill flag set. Elapsed time: {0:.2f}s", elapsedSeconds);
}
void FailCounts::MarkAsPlaying() {
  Player().LastSessionKilledOnGameplay.Set(false);
}
void FailCounts::CountKilledLevel() {
  if (!Player().LastSessionKilledOnGameplay()) return;
  Increase(Player().FailCount);
  Increase(Player().FailQuitCount);
  Player().LastSessionKilledOnGameplay.Set(false);
  LogManager::LogInfo(LogTag::Gameplay, "Last session was killed on gameplay scene, fail count is increased.");
}

void FailCounts::Reset() {
  for (const auto* count :
       {&Player().FailCount, &Player().FailQuitCount, &Player().FailSpaceCount, &Player().FailTimeCount,
        &Player().NonBoughtTimeEgoCountBeforeLevelWin, &Player().NonBoughtSpaceEgoCountBeforeLevelWin})
    count->Set(0);
}
}  // namespace game
