/*
 * Reads rescue level files, refuses those with impossible numbers and keeps the one that is to be
 * played. The static reader changes no loaded state, so others use it to look at a level in
 * advance. Loading sets data, name and player level together and seeds the generation.
 */
#include "modes/rescue/feature/RescueLevelDataService.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include "foundation/logging/LogManager.h"
#include "levels/data/FileService.h"
#include "levels/data/RandomService.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "player/InventoryService.h"

namespace game {
namespace {
using LevelFile = Data::RescueLevel::RescueLevelData;

// Counts decide how many objects are made, so a level file with higher ones is refused.
constexpr int MostOfOneType = 300, MostOfAll = 600;
constexpr float SmallestRock = 0.3f, LargestRock = 3;  // of its usual size; the smaller, the more are thrown in

bool IsPlayable(const LevelFile& level) {
  int all = 0;
  for (const auto* entries : {&level.items(), &level.itemstospawn()})
    for (const auto& entry : *entries) {
      if (entry.count() < 0 || entry.count() > MostOfOneType) return false;
      all += entry.count();
    }
  // A scale of 0, which protobuf gives for an unset field, is accepted. The range is written as a
  // negated test so that NaN is refused too.
  for (const auto& rock : level.rocktypes())
    if (rock.scale() != 0 && !(rock.scale() >= SmallestRock && rock.scale() <= LargestRock)) return false;
  return all > 0 && all <= MostOfAll && level.duration() > 0;
}
}  // namespace

// Defined here, where the message header is included, because the unique_ptr needs the complete
// type to delete its object.
RescueLevelDataService::RescueLevelDataService() = default;
RescueLevelDataService::~RescueLevelDataService() = default;

void RescueLevelDataService::Reset() {
  _data = nullptr;
  _name.clear();
  _loadedLevelIndex = -1;
}

std::unique_ptr<LevelFile> RescueLevelDataService::GetRescueLevelData(const std::string& name) {
  auto data = FileService::LoadRescueLevelData(name);
  if (!data || IsPlayable(*data)) return data;
  LogManager::LogError(LogTag::RescueLevel, "The rescue level {} holds numbers that no level has", name);
  // Without the downloaded file, the shipped one is used again.
  std::error_code ignored;
  // It returns false if there was no file to delete. The reader calls itself only after a file has
  // gone, so this ends.
  if (!std::filesystem::remove(*FileService::GetUpdatedRescueLevelPath(name), ignored)) return nullptr;
  return GetRescueLevelData(name);
}

void RescueLevelDataService::LoadRescueLevel(const std::string& name, std::unique_ptr<LevelFile> data) {
  const int level = InventoryService::Instance().CurrentLevel();
  // The comparison has to come before the index is overwritten. Loading again for the same player
  // level keeps the count of failures.
  if (_loadedLevelIndex != level) RescueFeatureService::Instance().ClearFailCount();
  _data = std::move(data);
  _name = name;
  _loadedLevelIndex = level;
  RescueLevelGenerationRandomService::Instance().Initialize(_data->levelstartseed());
  LogManager::LogInfo(LogTag::RescueLevel, "Loaded rescue level {:04} ({}) for level {}, duration: {}", _data->no(),
                      name, level, _data->duration());
}
// Loads by name alone, without asking whether the level is due or its bundles are there.
bool RescueLevelDataService::TryLoadRescueLevel(const std::string& name) {
  auto data = GetRescueLevelData(name);
  if (!data) {
    LogManager::LogError(LogTag::RescueLevel, "Can't load rescue level {}!", name);
    return false;
  }
  LoadRescueLevel(name, std::move(data));
  return true;
}
}  // namespace game
