#pragma once
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "levels/data/LevelDataLoader.h"
#include "levels/data/LevelDataService.h"

namespace game {
// What a loader is asked for.
struct LevelRequest {
  int LevelIndex;
  int ItemPackLevel;  // the level of an item pack's introduction that is played instead; below 1 for none
  int LevelDataNoMappedByTable;

  bool IsItemPackLevel() const { return ItemPackLevel > 0; }
};

// One way to get a level. Reads the level, adapts it to this player, and hands it to LevelDataService if everything
// that it needs is there.
class BaseLevelLoader {
 public:
  explicit BaseLevelLoader(const LevelRequest& request) : Request(request) {}
  virtual ~BaseLevelLoader() = default;
  // False if the loader does not apply to this level, or if it failed, which is logged.
  bool TryLoadLevel();

 protected:
  // No value if the level cannot be played.
  virtual std::optional<LevelPair> ResolveLevelData(const LevelPair& level) const;

  const LevelRequest Request;

 private:
  virtual LevelLoaderType Type() const = 0;
  virtual const char* LevelLoaderName() const { return "Base Level Loader"; }
  virtual int LevelDataNoToBeLoaded() const = 0;
  virtual bool AreConditionsMetToLoad() const { return true; }
  virtual std::unique_ptr<BaseLevelDataLoader> CreateLevelDataLoader() const = 0;
  virtual void OnAfterLevelDataLoaded(const LevelPair&) const {}
  bool TryStore(const BaseLevelDataLoader& loaded) const;
};

class SuperBallTutorialLevelLoader final : public BaseLevelLoader {
  using BaseLevelLoader::BaseLevelLoader;
  LevelLoaderType Type() const override { return LevelLoaderType::SuperBallTutorial; }
  const char* LevelLoaderName() const override { return "Super Ball Tutorial Level Loader"; }
  int LevelDataNoToBeLoaded() const override;
  bool AreConditionsMetToLoad() const override;
  std::unique_ptr<BaseLevelDataLoader> CreateLevelDataLoader() const override;
  std::optional<LevelPair> ResolveLevelData(const LevelPair& level) const override;
  void OnAfterLevelDataLoaded(const LevelPair& level) const override;
};

class DynamicLevelLoader final : public BaseLevelLoader {
  using BaseLevelLoader::BaseLevelLoader;
  LevelLoaderType Type() const override { return LevelLoaderType::Dynamic; }
  const char* LevelLoaderName() const override { return "Dynamic Level Loader"; }
  int LevelDataNoToBeLoaded() const override;
  bool AreConditionsMetToLoad() const override;
  std::unique_ptr<BaseLevelDataLoader> CreateLevelDataLoader() const override;
  void OnAfterLevelDataLoaded(const LevelPair& level) const override;
};

class DefaultLevelLoader final : public BaseLevelLoader {
  using BaseLevelLoader::BaseLevelLoader;
  LevelLoaderType Type() const override { return LevelLoaderType::Default; }
  const char* LevelLoaderName() const override { return "Default Level Loader"; }
  int LevelDataNoToBeLoaded() const override;
  std::unique_ptr<BaseLevelDataLoader> CreateLevelDataLoader() const override;
};

class ItemDlcFallbackLevelLoader final : public BaseLevelLoader {
 public:
  using BaseLevelLoader::BaseLevelLoader;
  // A thousand levels serve for all: the first half up to level 2000, the second half above.
  static int GetFallbackLevelNo(int levelIndex);

 private:
  LevelLoaderType Type() const override { return LevelLoaderType::ItemDlcFallback; }
  int LevelDataNoToBeLoaded() const override { return GetFallbackLevelNo(Request.LevelIndex); }
  std::unique_ptr<BaseLevelDataLoader> CreateLevelDataLoader() const override;
  void OnAfterLevelDataLoaded(const LevelPair& level) const override;
};
}  // namespace game
