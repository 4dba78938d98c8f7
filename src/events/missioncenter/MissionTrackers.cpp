#include "events/missioncenter/MissionTrackers.h"

#include "events/EventType.h"
#include "events/missioncenter/MissionCenterEventService.h"
#include "gameplay/GameplayActionService.h"
#include "player/TimeService.h"
#include "system/ApplicationActionService.h"

namespace game {
using enum MissionType;

namespace {
void Add(MissionType type, int progress, int64_t time) {
  MissionCenterEventService::Instance().AddProgress(type, progress, time);
}
constexpr auto OnEventProgressGained = [](const EventTrackData& gained) {
  if (gained.EventType == EventType::HelmetRush) Add(EarnHelmetRushProgress, gained.Progress, gained.StartTime);
  if (gained.EventType == EventType::Marathon) Add(CollectMarathonKeys, gained.Progress, gained.StartTime);
};
constexpr auto OnEventStageCompleted = [](const EventTrackData& reached) {
  static constexpr std::pair<int, MissionType> missions[] = {{EventType::SpaceTrip, ReachSpaceTripStage},
                                                             {EventType::Marathon, ReachMarathonStage},
                                                             {EventType::DuckRace, WinDiviVoriStage},
                                                             {EventType::RiriDuda, WinRiriDudaStage},
                                                             {EventType::JetpackRide, ReachJetpackRideCheckpoint}};
  for (const auto [event, mission] : missions)
    if (event == reached.EventType) Add(mission, reached.Progress, reached.StartTime);
};
constexpr auto OnLevelWon = [](const LevelWinData& win) {
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  constexpr int hard = 1, superHard = 2;
  Add(WinLevels, 1, now);
  if (win.IsFirstTry) Add(WinLevelsOnFirstTry, 1, now);
  if (win.Stars > 0) Add(CollectStars, win.Stars, now);
  if (win.Stars == 3) Add(WinLevelsWith3Stars, 1, now);
  if (win.LevelDifficulty == hard) Add(WinHardLevels, 1, now);
  if (win.LevelDifficulty == superHard) Add(WinSuperHardLevels, 1, now);
};
}  // namespace

MissionTrackers::MissionTrackers() {
  auto& news = ApplicationActionService::Instance();
  _subscriptions.push_back(news.OnEventProgressGained.Subscribe(OnEventProgressGained));
  _subscriptions.push_back(news.OnEventStageCompleted.Subscribe(OnEventStageCompleted));
  _subscriptions.push_back(news.OnInventoryItemAdded.Subscribe([](InventoryType type, int amount) {
    if (type == InventoryType::Coin) Add(EarnCoins, amount, TimeService::Instance().CurrentTimeInSeconds());
  }));
  _subscriptions.push_back(ScopeManager::Instance().OnScopeCreated.Subscribe({this, [this](ServiceScopeType type) {
    if (type == ServiceScopeType::GameplayScope) ListenToLevel();
  }}));
}
void MissionTrackers::ListenToLevel() {
  _levelWon = GameplayActionService::Instance().OnLevelWon.Subscribe(OnLevelWon);
}
}  // namespace game
