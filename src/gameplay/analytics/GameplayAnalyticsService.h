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

// Records how one try at a level is played. The record of the level's end (LevelRecords.h) reports all of it, also when
// the level was saved and resumed in between.
class GameplayAnalyticsService final : public Service<GameplayAnalyticsService, ServiceScopeType::LevelSessionScope> {
 public:
  // Taps on items are recorded by item type; this number stands for a tap on the booster's button.
  static int ClickOf(InventoryType booster);
  static constexpr int UndoClick = 11001;
  static constexpr int ProgressInterval = 10;  // seconds of play between two samples

  GameplayAnalyticsService();
  // Remembers the player's settings, because those that change during the level are reported.
  void Initialize();
  void StartFpsMeter();
  void ResumeFpsMeter();
  // Stops the measurement and reports its result.
  void SendFpsData();

  // Whole seconds of play.
  static int GetElapsedTime();
  static LevelSessionData::ItemsLeft CountItemsLeft();

  void RegisterClick(int itemType);
  // An item has entered or left the tray.
  void RegisterHolderItemStatus(int itemType, uint64_t instanceId);
  void UnregisterHolderItemStatus(uint64_t instanceId);
  void UnregisterLastCollectedGoalItemsFromHolderOnLevelWin();
  // The tray of a saved level has been restored: ids and types of its items from left to right.
  void RegisterHolderItemStatusFromSaveState(const std::vector<std::pair<uint64_t, int>>& items);

  void RegisterBoosterUsage(BoosterUseType useType, InventoryType booster);
  void RegisterBoosterHitItemId(BoosterUseType useType, InventoryType booster, int itemType);
  // Three rockets fly at each type, which is recorded once.
  void RegisterRocketHits(BoosterUseType useType, const std::vector<MatchItem*>& targets);
  void RegisterSuperBallUsage(std::vector<int> itemTypes);
  void RegisterSuperBallGeneration();
  void RegisterHintShow(int itemType, int showTime, bool isFollowed);
  void RegisterPause();
  void RegisterSavedState();
  void RegisterProgress();
  // Call when an offer to go on closes. `before` is what was left in the level before the reward.
  void RegisterEgoUse(EgoType type, bool isUsed, int givenTime, int givenRockets, LevelSessionData::ItemsLeft before);

  // For the record of the level's end.
  void AddLevelInfo(Payload& levelInfo) const;
  Payload GetBoosterData() const;   // empty without uses
  Payload GetProgressData() const;  // empty without samples
  Payload GetEgoData() const;       // empty without offers
  Payload GetHolderInfo() const;
  std::vector<Payload> GetSavedStateData() const;
  bool IsCorrupted() const { return _data.IsCorrupted; }

  // For the save of a level. A text that cannot be read changes nothing.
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
