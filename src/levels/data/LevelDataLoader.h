#pragma once
#include <memory>
#include <optional>
#include <string>

#include "levels/data/LevelMessages.h"
#include "levels/data/LevelPair.h"

namespace game {
// Reads one level from one kind of files and picks the variant that fits the player's next try.
class BaseLevelDataLoader {
 public:
  explicit BaseLevelDataLoader(int levelDataNo) : LevelDataNo(levelDataNo) {}
  virtual ~BaseLevelDataLoader() = default;

  // Reads this variant, whatever the player's try, as long as it exists.
  void OverrideEase(int stage) { _overriddenStage = stage; }
  // `failCount` counts the player's losses on this level. False, with an error in the log, if there is no such level.
  bool Load(int failCount);

  // Set by a successful `Load`.
  LevelPair Level;
  int EaseStage = 0;              // the number of the variant, from 1
  int FailCountPerEaseStage = 0;  // the number of the next try within the variant, from 1
  std::string ErrorMessage;       // set by a `Load` that failed

 protected:
  const int LevelDataNo;

 private:
  virtual const char* LoaderName() const = 0;
  virtual std::unique_ptr<LevelBaseData> LoadLevelBaseData() = 0;
  virtual std::unique_ptr<LevelData> LoadLevelData(int easeStage) = 0;
  std::unique_ptr<LevelData> PickVariant(int failCount);

  std::optional<int> _overriddenStage;
};

// The levels that come with the game.
class DefaultLevelDataLoader final : public BaseLevelDataLoader {
  using BaseLevelDataLoader::BaseLevelDataLoader;
  const char* LoaderName() const override { return "Default Level Data Loader"; }
  std::unique_ptr<LevelBaseData> LoadLevelBaseData() override;
  std::unique_ptr<LevelData> LoadLevelData(int easeStage) override;
};

// A level that was downloaded, all in one file.
class DynamicLevelDataLoader final : public BaseLevelDataLoader {
 public:
  explicit DynamicLevelDataLoader(int levelDataNo);
  ~DynamicLevelDataLoader() override;

 private:
  const char* LoaderName() const override { return "Dynamic Level Data Loader"; }
  std::unique_ptr<LevelBaseData> LoadLevelBaseData() override;
  std::unique_ptr<LevelData> LoadLevelData(int easeStage) override;

  std::unique_ptr<DynamicLevel> _level;
};

// Levels that stand in for those whose items are still to be downloaded.
class ItemDlcFallbackLevelDataLoader final : public BaseLevelDataLoader {
  using BaseLevelDataLoader::BaseLevelDataLoader;
  const char* LoaderName() const override { return "Item DLC Fallback Level Data Loader"; }
  std::unique_ptr<LevelBaseData> LoadLevelBaseData() override;
  std::unique_ptr<LevelData> LoadLevelData(int easeStage) override;
};

// The one level that teaches the super ball.
class SuperBallTutorialLevelDataLoader final : public BaseLevelDataLoader {
  using BaseLevelDataLoader::BaseLevelDataLoader;
  const char* LoaderName() const override { return "Super Ball Tutorial Level Data Loader"; }
  std::unique_ptr<LevelBaseData> LoadLevelBaseData() override;
  std::unique_ptr<LevelData> LoadLevelData(int easeStage) override;
};
}  // namespace game
