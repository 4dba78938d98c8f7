#include "levels/dynamic/DynamicLevelFileService.h"

#include "engine/files/Files.h"
#include "engine/files/Workers.h"
#include "foundation/logging/LogManager.h"
#include "levels/data/FileService.h"
#include "levels/data/LevelDataUtils.h"
#include "levels/dynamic/DynamicLevelService.h"
#include "levels/packs/PackJourneyService.h"
#include "player/InventoryService.h"

namespace game {
namespace fs = std::filesystem;
static constexpr auto Tag = LogTag::DynamicLevel;

static fs::path GetDynamicLevelPath(int levelNo) {
  return FileService::GetDynamicLevelsFolder() / LevelDataUtils::GetDynamicLevelFileName(levelNo);
}

void DynamicLevelFileService::AddLevelsToWriteQueue(std::vector<DynamicLevelConfigData> levels) {
  for (auto& level : levels) {
    const int levelNo = level.Entry.Id;
    _waiting.Enqueue(std::move(level), levelNo);
  }
  if (!_writing.IsRunning())
    _writing = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, WriteLevels());
}

// Writes one level after the other, so that a second version of a level is compared with the first one.
Routine DynamicLevelFileService::WriteLevels() {
  while (_waiting.Count() > 0) {
    const DynamicLevelConfigData level = _waiting.Dequeue();
    const int levelNo = level.Entry.Id;
    if (const auto [shouldWrite, reason] = DynamicLevelService::CheckIfDynamicLevelShouldBeWritten(level.Entry);
        !shouldWrite) {
      LogManager::LogInfo(Tag, "Dynamic level {} file is decided to be not written because of reason: {}", levelNo,
                          reason);
      continue;
    }
    _isWriting = true;
    const fs::path file = GetDynamicLevelPath(levelNo), written = file.string() + ".written";
    const auto isWritten = std::make_shared<bool>(false);
    co_await OnWorker([written, content = level.File, isWritten] { *isWritten = WriteFile(written, content); });
    _isWriting = false;
    std::error_code error;
    if (*isWritten) fs::rename(written, file, error);
    if (!*isWritten || error) {
      LogManager::LogError(Tag, "FileWrite-{} - Error occured while writing file: {}", levelNo, error.message());
      continue;
    }
    DynamicLevelDao::Instance().InsertOrUpdateEntity(std::make_shared<DynamicLevelEntity>(level.Entry));
    LogManager::LogInfo(Tag, "FileWrite-{} - File write successfully finished.", levelNo);
  }
}

void DynamicLevelFileService::OnMainSceneInitialize() {
  constexpr int keptBehindPlayer = 5;
  const PackJourneyItemPack* lastPack = PackJourneyService::Instance().GetLastUnlockedItemPack();
  for (const auto& level :
       DynamicLevelDao::Instance().FindLevelsToDelete(InventoryService::Instance().CurrentLevel() - keptBehindPlayer,
                                                      lastPack ? lastPack->UnlockLevel : 0, DeletionLimit))
    DeleteLevel(level->Id);
}

void DynamicLevelFileService::DeleteLevel(int levelNo) {
  const fs::path file = GetDynamicLevelPath(levelNo);
  std::error_code error;
  fs::remove(file, error);
  // Earlier versions of the game had one folder for all players.
  if (!error) fs::remove(file.parent_path().parent_path() / file.filename(), error);
  if (error) return LogManager::LogError(Tag, "DeleteFile - Error occured while deleting files: {}", error.message());
  DynamicLevelDao::Instance().DeleteByPrimaryKey(levelNo);
  LogManager::LogInfo(Tag, "DeleteFile - Level {} is successfully deleted", levelNo);
}
}  // namespace game
