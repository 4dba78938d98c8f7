#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/scopes/Service.h"
#include "levels/data/LevelMessages.h"

namespace game {
class Payload;
struct LevelPair;

// Where a level came from. The numbers are stored.
enum class LevelLoaderType { Unknown, SuperBallTutorial, Dynamic, Default, ItemDlcFallback };

// For analytics: a level that gave way to another because the player lacks some of its items.
struct DlcFallbackLevelDecision {
  std::string MissedLevelName, FallbackLevelName;
  std::optional<std::set<int>> MissingPackIndices;
  std::vector<int> DownloadedPackIndices;
};

// Decides which level file a level of the player's journey plays, and holds the level that is loaded. A level index
// counts the player's levels, a level data number names a file.
class LevelDataService final : public Service<LevelDataService, ServiceScopeType::ApplicationScope> {
 public:
  static constexpr int ClientLevelFileCount = 9250;
  static constexpr int FallbackLevel = 155;  // played when nothing else can be loaded

  LevelDataService();
  ~LevelDataService() override;

  // Null before the first level is loaded.
  const Data::Level::LevelData* LevelData() const;
  const Data::Level::LevelBaseData* LevelBaseData() const;
  int LoadedLevelIndex() const { return _loadedLevelIndex; }
  int Seed() const { return _seed; }

  int GetLevelDataNo(int levelIndex) const;
  // Reads a shipped level without making it the loaded one. Null if there is no such level.
  std::unique_ptr<Data::Level::LevelData> GetClientLevelData(int levelDataNo) const;
  std::unique_ptr<Data::Level::LevelData> GetClientLevelDataByIndex(int levelIndex) const;

  // Loads the player's current level. If not even the last resort can be loaded, this is false, and the level that was
  // loaded before stays: no scene may be opened for the new one. It is tried again before a level is played.
  [[nodiscard]] bool LoadCurrentLevel();
  bool LoadLevel(int levelIndex, bool tryUseDynamicLevels);
  // The current level has changed and is loaded again before it is played.
  void OnLevelReloadRequired() { _isLevelReloadRequired = true; }
  // False if the current level had to be loaded again, and that failed.
  [[nodiscard]] bool TryReloadCurrentLevelIfRequired();
  // Makes a saved level the loaded one.
  void LoadSaveData(const LevelPair& level, int loadedLevelIndex, int seed);
  void Reset() override { _isLevelReloadRequired = false; }

  // Lines of level index and level data number, for the levels beyond the shipped files.
  void LoadLevelTable(std::string_view text);
  // Sizes for a variant that comes without them.
  static Data::Level::LevelBaseData CreateDummyLevelBaseData(const Data::Level::LevelData& variant);

  // The indices of the packs that the level needs and that are still to be downloaded. No value if an item belongs to
  // no pack, which counts as missing.
  std::optional<std::set<int>> FindMissingPacks(const Data::Level::LevelData& level) const;

  // For the loaders.
  void OnSeedChanged(int seed);
  void OnLevelDataLoaded(int loadedLevelIndex, LevelPair level);

  // The number, name and seed of the loaded level.
  Payload GetLevelInfoForAnalytics() const;
  std::optional<DlcFallbackLevelDecision> DlcFallbackLevelDecisionData;
  int PackIdForEvt = 0, ItemPackProgressForEvt = 0;

 private:
  void SetPackProgressForEvt(int levelIndex);

  std::map<int, int> _levelTable;
  std::unique_ptr<LevelPair> _level;
  int _loadedLevelIndex = 0, _seed = 0;
  bool _isLevelReloadRequired = false;
};
}  // namespace game
