#include "levels/dynamic/DynamicLevelService.h"

#include <LevelData.pb.h>

#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "levels/data/LevelDataService.h"
#include "levels/dynamic/GetDynamicLevelsConfigCommand.h"
#include "levels/packs/PackJourneyService.h"
#include "player/InventoryService.h"

namespace game {
namespace {
constexpr auto Tag = LogTag::DynamicLevel;
constexpr auto NotDownloaded = "0";  // in place of a hash

void AskForLevels(int levelIndex, int nextPackIndex, std::string_view triggerReason) {
  const LevelData* level = LevelDataService::Instance().LevelData();
  const auto [packId, introProgress] = DynamicLevelService::GetPackIdAndIntroProgress(levelIndex, nextPackIndex);
  GameBackendService::Instance().Send(std::make_shared<GetDynamicLevelsConfigCommand>(
      levelIndex, level ? level->name() : "", packId, introProgress, triggerReason));
}
void AskForLevels(std::string_view triggerReason) {
  AskForLevels(InventoryService::Instance().CurrentLevel(),
               PackJourneyService::Instance().GetNextItemPackToUnlockIndex(), triggerReason);
}
}  // namespace

void DynamicLevelService::OnBeforeLevelWon() {
  _nextPackOfWonLevel = PackJourneyService::Instance().GetNextItemPackToUnlockIndex();
}
void DynamicLevelService::OnLevelWon(int) {
  AskForLevels(InventoryService::Instance().CurrentLevel() - 1, _nextPackOfWonLevel, "Win");
}
void DynamicLevelService::OnLevelFailed(LevelEndReason reason) {
  switch (reason) {
    case LevelEndReason::FailTime:
      return AskForLevels("TimeFail");
    case LevelEndReason::FailSpace:
      return AskForLevels("SpaceFail");
    case LevelEndReason::FailQuit:
      return AskForLevels("Quit");
    default:
      return AskForLevels("None");
  }
}
void DynamicLevelService::OnSuccessfulPurchase() {
  AskForLevels("Purchase");
}

DynamicLevelService::PackProgress DynamicLevelService::GetPackIdAndIntroProgress(int levelIndex, int nextPackIndex) {
  const PackJourneyItemPack* next = PackJourneyService::Instance().TryGetItemPack(nextPackIndex);
  if (next && levelIndex >= next->UnlockLevel - 1) return {nextPackIndex + 1, 0};
  constexpr int introLevels = 11;
  const auto& inventory = InventoryService::Instance();
  const int seenPack = inventory.GetItemAmount(InventoryType::LastSeenPackId);
  const int seenLevel = inventory.GetItemAmount(InventoryType::LastPackSeenLevel);
  const int progress = levelIndex - seenLevel;
  return {seenPack == 0 && seenLevel == 0 ? 0 : seenPack + 1,
          progress >= 0 && progress < introLevels ? progress + 1 : -1};
}

DynamicLevelService::Decision DynamicLevelService::CheckIfDynamicLevelShouldBeWritten(
    const DynamicLevelEntity& offered) {
  const auto stored = DynamicLevelDao::Instance().FindByPrimaryKey(offered.Id);
  if (stored && (stored->Hash == offered.Hash || stored->Priority > offered.Priority))
    return {false, "Another dynamic level exists already with the same hash or a higher priority."};
  const int currentLevel = InventoryService::Instance().CurrentLevel();
  if (offered.Id > currentLevel) return {true, "Dynamic level is bigger than current level."};
  auto& player = UserPropertiesDao::Instance();
  if (offered.Id == player.LastLoadedLevelIntroductionMapping())
    return {offered.IsIntro && offered.IsForced, "This level is already loaded as intro level."};
  if (offered.Id == player.LastLoadedLevel()) return {offered.IsForced, "This level is already loaded."};
  if (offered.Id < currentLevel) return {offered.IsIntro, "This level is smaller than current level."};
  return {true, "Current level is not loaded yet."};
}

bool DynamicLevelService::ShouldLoadDynamicLevelForLevel(int currentLevel, int levelDataNo, bool isIntro) {
  const auto stored = DynamicLevelDao::Instance().FindByPrimaryKey(levelDataNo);
  if (!stored || (isIntro && !stored->IsIntro)) return false;
  if (!isIntro && stored->IsIntro) {
    LogManager::LogWarning(Tag,
                           "Tried to open dynamic intro level when it is not an intro level. Level: {0}, hash: {1}",
                           levelDataNo, stored->Hash);
    return false;
  }
  auto& player = UserPropertiesDao::Instance();
  if (currentLevel != player.LastLoadedLevel()) return true;
  // A retry plays the same version of the level, unless the server forces another one.
  const std::string before = player.LastLoadedLevelHash();
  if (stored->IsForced) {
    LogManager::LogInfo(
        Tag,
        "Forced dynamic level {0} will be loaded. Current level: {1}, previous level hash: {2}, forced level hash: {3}",
        levelDataNo, currentLevel, before, stored->Hash);
    return true;
  }
  if (before == NotDownloaded) return false;
  if (before != stored->Hash)
    LogManager::LogError(
        Tag,
        "Dynamic level {0} hash is changed without forced tag. Another dynamic level might have "
        "overwritten currently played dynamic level. Previous level hash: {1}, current level hash: {2}",
        levelDataNo, before, stored->Hash);
  return true;
}
}  // namespace game
