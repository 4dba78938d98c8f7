#pragma once
#include <filesystem>
#include <memory>

#include "levels/data/LevelMessages.h"

namespace game {
// Finds and reads level files: those that are shipped, and those that came later. Every answer is null if the file is
// missing, empty, or no level; the log tells of a file that is there but cannot be used.
class FileService {
 public:
  // Variant 0 of a level is its base, 1 and on are what is played.
  static std::unique_ptr<LevelBaseData> LoadBaseProdLevelData(int levelDataNo);
  static std::unique_ptr<LevelData> LoadProdLevelData(int levelDataNo, int easeStage);
  static std::unique_ptr<LevelBaseData> LoadBaseProdItemDlcFallbackLevelData(int levelDataNo);
  static std::unique_ptr<LevelData> LoadProdItemDlcFallbackLevelData(int levelDataNo, int easeStage);
  static std::unique_ptr<LevelBaseData> LoadBaseProdSuperBallLevelData();
  static std::unique_ptr<LevelData> LoadProdSuperBallLevelData();
  // Levels that developers have put into the player's folder, to try them and for pictures of the game.
  static std::unique_ptr<LevelBaseData> LoadBaseDevLevelData(int levelDataNo);
  static std::unique_ptr<LevelData> LoadDevLevelData(int levelDataNo, int easeStage);
  static std::unique_ptr<LevelBaseData> LoadBaseDevSuperBallLevelData();
  static std::unique_ptr<LevelData> LoadDevSuperBallLevelData();
  static std::unique_ptr<LevelData> LoadMarketingLevel(int levelDataNo);
  // A variant in any file.
  static std::unique_ptr<LevelData> LoadLevelData(const std::filesystem::path& file);
  static std::unique_ptr<DynamicLevel> LoadDynamicLevelData(int levelDataNo);

  // Reads the downloaded level of that name, or else the shipped one. A damaged download is deleted.
  static std::unique_ptr<RescueLevelData> LoadRescueLevelData(const std::string& name);

  // The file of such a level, downloaded or shipped.
  static std::optional<std::filesystem::path> FindRescueLevel(const std::string& name);

  // Where downloaded levels lie. Dynamic levels are tuned for one player, so each player of this device has his own
  // folder for them.
  static std::filesystem::path GetDynamicLevelsFolder();
  static std::filesystem::path GetUpdatedRescueLevelsFolder();
  // Names come from the server, so there is no path for one that could lead out of the folder.
  static std::optional<std::filesystem::path> GetUpdatedRescueLevelPath(const std::string& name);
};
}  // namespace game
