#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "database/dao/DynamicLevelDao.h"

namespace game {
// A file of levels that the server offers, with what it says of each level in it.
struct DynamicLevelUrlConfigData {
  std::string Url, RequestId;
  std::vector<DynamicLevelEntity> Levels;

  int LowestLevel() const;
  std::string Describe() const;  // for the log
};

// A level that has come, ready to be stored.
struct DynamicLevelConfigData {
  DynamicLevelEntity Entry;
  std::string File;
};

// What a bundle holds for the player. Whatever breaks a rule of shipped levels is left out.
struct LevelBundleContent {
  // A level has some thousand bytes. A bundle of this size may become forty times as large in memory.
  static constexpr uint64_t MostBytes = 4 << 20;

  std::vector<DynamicLevelConfigData> Levels;
  std::vector<std::string> Faults;  // why others were left out

  // Throws if the bundle cannot be read, or holds more levels than were announced. Runs on a worker.
  static LevelBundleContent Read(const DynamicLevelUrlConfigData& config, std::string_view bundle, bool isZip);
};
}  // namespace game
