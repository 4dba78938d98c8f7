#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/helpers/JsonFields.h"

namespace game {
struct LevelPair;

// A level as it was when the player left it.
struct GameplaySaveData {
  static constexpr int CurrentSaveDataVersion = 6;
  static constexpr int64_t SaveDataExpiryDurationInSeconds = 14 * 24 * 60 * 60;

  std::string AppVersion;
  int SaveDataVersion = 0;
  int64_t SavedAt = 0;  // Unix time in seconds
  int LevelIndex = 0, LevelDataNo = 0, Seed = 0;
  int TimeOfferPurchaseCount = 0, SpaceOfferPurchaseCount = 0;
  std::string CurrentLevelData;         // a LevelData message in Base64: what lies on the board and is still to collect
  std::vector<int> CollectedItemTypes;  // in the tray, from the left
  float InitialTime = 0, RemainingTime = 0;
  int GameState = 0;
  std::string GameplayAnalyticsSessionData;
  bool IsLessonToCome = false;
  std::vector<int> CollectedGoalTypes, CollectedGoalCounts;  // in pairs
  std::string GameplayCache;
  int LastShownCrateDifficulty = 0;  // 0 for none
  bool IsLightningComing = false;    // the lightning booster was paid for, but has not struck yet

  // The level that is being played.
  static GameplaySaveData Collect();
  std::vector<JsonField> Fields();

  // Whether it is of the player's current level and can be read; the log says why not.
  bool CheckSaveDataValidity() const;
  // Makes this the loaded level. False if it cannot be resumed; the log says why.
  bool TryLoadLevelData() const;

 private:
  bool IsExpired() const;
  void CollectLevelData();
  void CollectItemData();
  // Why this cannot be a level that a player has left, or an empty text.
  std::string FindFault(const LevelPair& level) const;
};
}  // namespace game
