#include "levels/data/LevelDataLoader.h"

#include <Level.pb.h>
#include <fmt/format.h>

#include "foundation/logging/LogManager.h"
#include "levels/data/FileService.h"
#include "levels/data/LevelDataUtils.h"
#include "levels/dynamic/DynamicLevelFileService.h"

namespace game {
bool BaseLevelDataLoader::Load(int failCount) {
  const auto base = LoadLevelBaseData();
  if (!base) {
    LogManager::LogError(LogTag::Level, "{} - Can't load base level in level {}!", LoaderName(), LevelDataNo);
    ErrorMessage = fmt::format("{} can't load base level {}!", LoaderName(), LevelDataNo);
    return false;
  }
  const auto variant = PickVariant(failCount);
  if (!variant) {
    LogManager::LogError(LogTag::Level, "{} - Can't load level {}_{:02}!", LoaderName(), LevelDataNo, EaseStage);
    ErrorMessage = fmt::format("{} can't load level data {}_{:02}!", LoaderName(), LevelDataNo, EaseStage);
    return false;
  }
  if (const auto fault = LevelDataUtils::FindFault(*base, *variant); !fault.empty()) {
    ErrorMessage = fmt::format("{} can't use level {}_{:02}: {}", LoaderName(), LevelDataNo, EaseStage, fault);
    return false;
  }
  Level = {*base, *variant};
  return true;
}

std::unique_ptr<LevelData> BaseLevelDataLoader::PickVariant(int failCount) {
  if (_overriddenStage) {
    EaseStage = *_overriddenStage;
    FailCountPerEaseStage = 0;
    if (auto variant = LoadLevelData(EaseStage)) return variant;
    LogManager::LogError(LogTag::Level, "{} - Can't load level {}_{:02} by overriding ease will use default loading!",
                         LoaderName(), LevelDataNo, EaseStage);
  }
  // Each variant lasts for as many tries as its ease says, and one with ease 0 for all that follow.
  FailCountPerEaseStage = failCount + 1;
  for (EaseStage = 1;; ++EaseStage) {
    auto variant = LoadLevelData(EaseStage);
    if (!variant || variant->ease() < 1 || FailCountPerEaseStage <= variant->ease()) return variant;
    FailCountPerEaseStage -= variant->ease();
  }
}

std::unique_ptr<LevelBaseData> DefaultLevelDataLoader::LoadLevelBaseData() {
  return FileService::LoadBaseProdLevelData(LevelDataNo);
}
std::unique_ptr<LevelData> DefaultLevelDataLoader::LoadLevelData(int easeStage) {
  return FileService::LoadProdLevelData(LevelDataNo, easeStage);
}

DynamicLevelDataLoader::DynamicLevelDataLoader(int levelDataNo) : BaseLevelDataLoader(levelDataNo) {}
DynamicLevelDataLoader::~DynamicLevelDataLoader() = default;

std::unique_ptr<LevelBaseData> DynamicLevelDataLoader::LoadLevelBaseData() {
  _level = FileService::LoadDynamicLevelData(LevelDataNo);
  if (!_level) DynamicLevelFileService::DeleteLevel(LevelDataNo);  // so that it can be downloaded again
  return _level && _level->has_base() ? std::make_unique<LevelBaseData>(_level->base()) : nullptr;
}
std::unique_ptr<LevelData> DynamicLevelDataLoader::LoadLevelData(int easeStage) {
  const int i = easeStage - 1;
  return i >= 0 && i < _level->variants_size() ? std::make_unique<LevelData>(_level->variants(i)) : nullptr;
}

std::unique_ptr<LevelBaseData> ItemDlcFallbackLevelDataLoader::LoadLevelBaseData() {
  return FileService::LoadBaseProdItemDlcFallbackLevelData(LevelDataNo);
}
std::unique_ptr<LevelData> ItemDlcFallbackLevelDataLoader::LoadLevelData(int easeStage) {
  return FileService::LoadProdItemDlcFallbackLevelData(LevelDataNo, easeStage);
}

std::unique_ptr<LevelBaseData> SuperBallTutorialLevelDataLoader::LoadLevelBaseData() {
  return FileService::LoadBaseProdSuperBallLevelData();
}
std::unique_ptr<LevelData> SuperBallTutorialLevelDataLoader::LoadLevelData(int) {
  return FileService::LoadProdSuperBallLevelData();
}
}  // namespace game
