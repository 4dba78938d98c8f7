#pragma once
#include <cstdint>
#include <utility>
#include <vector>

#include "analytics/Payload.h"
#include "foundation/scopes/Service.h"
#include "gameplay/analytics/LevelSessionData.h"
#include "gameplay/offers/EgoService.h"
#include "player/InventoryType.h"

namespace game {
class FpsMeter;
class MatchItem;

enum class BoosterUseType { InGame, PreLevel };

// Notes how one try at a level is played. The record of the level's end (LevelRecords.h) tells all of it, also of a
// level that was left in the middle and went on.
class GameplayAnalyticsService final : public Service<GameplayAnalyticsService, ServiceScopeType::LevelSessionScope> {
 public:
  // What a tap on the button of a booster counts as, where items count as their type.
  static int ClickOf(InventoryType booster);
  static constexpr int UndoClick = 11001;
  static constexpr int ProgressInterval = 10;  // seconds of play between two samples

  GameplayAnalyticsService();
  // Remembers the player's switches: a change of them during the level is told.
  void Initialize();
  void StartFpsMeter();
  void ResumeFpsMeter();
  // Ends the measurement, and tells what it has shown.
  void SendFpsData();

  // Whole seconds of play.
  static int GetElapsedTime();
  static LevelSessionData::ItemsLeft CountItemsLeft();

  void RegisterClick(int itemType);
  // An item has come into the tray, or is there no more.
  void RegisterHolderItemStatus(int itemType, uint64_t instanceId);
  void UnregisterHolderItemStatus(uint64_t instanceId);
  void UnregisterLastCollectedGoalItemsFromHolderOnLevelWin();
  // The tray of a saved level is there again: ids and types from left to right.
  void RegisterHolderItemStatusFromSaveState(const std::vector<std::pair<uint64_t, int>>& items);

  void RegisterBoosterUsage(BoosterUseType useType, InventoryType booster);
  void RegisterBoosterHitItemId(BoosterUseType useType, InventoryType booster, int itemType);
  // Rockets fly to three of each type, which count as one.
  void RegisterRocketHits(BoosterUseType useType, const std::vector<MatchItem*>& targets);
  void RegisterSuperBallUsage(std::vector<int> itemTypes);
  void RegisterSuperBallGeneration();
  void RegisterHintShow(int itemType, int showTime, bool isFollowed);
  void RegisterPause();
  void RegisterSavedState();
  void RegisterProgress();
  // An offer to go on has closed. `before` is what was left in the level then.
  void RegisterEgoUse(EgoType type, bool isUsed, int givenTime, int givenRockets, LevelSessionData::ItemsLeft before);

  // For the record of the level's end.
  void AddLevelInfo(Payload& levelInfo) const;
  Payload GetBoosterData() const;   // empty without uses
  Payload GetProgressData() const;  // empty without samples
  Payload GetEgoData() const;       // empty without offers
  Payload GetHolderInfo() const;
  std::vector<Payload> GetSavedStateData() const;
  bool IsCorrupted() const { return _data.IsCorrupted; }

  // For the save of a level. A text that is no such record leaves all as it is.
  std::string SerializeSessionData() const;
  void DeserializeSessionData(std::string_view json);

 private:
  struct WaitingItem {
    uint64_t InstanceId;
    int ItemType, Time;
  };
  LevelSessionData::TrayItems GetRemainingHolderValues() const;
  std::vector<int> TrayLengths() const;
  void AddSettingsData(Payload& levelInfo) const;
  void AddSuperBallData(Payload& levelInfo) const;

  LevelSessionData _data;
  std::vector<WaitingItem> _tray;
  Ref<FpsMeter> _fpsMeter;
};
}  // namespace game
