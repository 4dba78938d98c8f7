/*
 * Carries one level from its file to LevelDataService. BaseLevelLoader fixes the sequence: check
 * the conditions, read the data, set the seed, resolve the level, look for missing item packs,
 * write the player's record and hand the level over. The derived loaders choose the file and the
 * data loader, and some add conditions or a last step. A loader that gives up returns false
 * without replacing the level held by the service, and LevelDataService::LoadLevel goes on to the
 * next one.
 */
#include "levels/data/LevelLoader.h"

#include <fmt/format.h>

#include "analytics/GameAnalytics.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/logging/LogManager.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataResolver.h"
#include "levels/data/LevelSeedRuleResolver.h"
#include "levels/dynamic/DynamicLevelService.h"
#include "levels/packs/ItemPackAssetManagementService.h"
#include "player/InventoryService.h"
#include "superball/SuperBallService.h"

namespace game {
namespace {
// Stops at the first bad entry, so one report is sent for a list however many bad entries it has.
bool AreItemsValid(const auto& entries) {
  for (const LevelItemData& entry : entries)
    if (entry.itemtype() == ItemTypeService::NoneItemIndex || entry.itemtype() == ItemTypeService::MissingItemIndex) {
      const std::string error = fmt::format("Item type: {} is not valid!", entry.itemtype());
      LogManager::ReportError(LogTag::Level, "{}", error);
      GameAnalytics::SendDynamicLevelsErrorData("-1", 201, error);
      return false;
    }
  return true;
}
}  // namespace

bool BaseLevelLoader::TryLoadLevel() {
  if (!AreConditionsMetToLoad()) return false;
  auto& player = UserPropertiesDao::Instance();
  // Read once, so that loading and the choice of the seed work with the same fail count.
  const int failCount = player.FailCount(), tryCount = player.TryCount();
  const auto loaded = CreateLevelDataLoader();
  if (!loaded->Load(failCount)) {
    LogManager::ReportError(LogTag::Level, "Failed to load level {} with error: {}", Request.LevelIndex,
                            loaded->ErrorMessage);
    return false;
  }
  // Resolving the level draws random numbers, so the seed must be set before.
  const LevelData& variant = loaded->Level.Variant;
  const int seed = LevelSeedRuleResolver::CalculateSeedBySeedRule(variant, loaded->FailCountPerEaseStage,
                                                                  loaded->EaseStage, failCount);
  LevelDataService::Instance().OnSeedChanged(seed);
  LogManager::LogInfo(LogTag::Level,
                      "Loader: {}Loaded level {}_{:02} with name: {}, current try count: {}, current fail count: {}, "
                      "fail count per ease: {}, seed: {}",
                      LevelLoaderName(), LevelDataNoToBeLoaded(), loaded->EaseStage, variant.name(), tryCount,
                      failCount, loaded->FailCountPerEaseStage, seed);
  // Resolving may throw. An exception caught here counts as a failed loader, so LoadLevel can go
  // on to the next one instead of the game ending.
  try {
    return TryStore(*loaded);
  } catch (const std::exception& error) {
    LogManager::ReportError(LogTag::Level,
                            "Loader: {} - Failed to resolve level data for level {}_{:02} with error: {}",
                            LevelLoaderName(), LevelDataNoToBeLoaded(), loaded->EaseStage, error.what());
    return false;
  }
}

// The packs are looked up in the resolved level, not in the one that was read, because those are
// the items that will be played. Nothing is written to the player's record until the level has
// passed both checks.
bool BaseLevelLoader::TryStore(const BaseLevelDataLoader& loaded) const {
  LevelDataService& service = LevelDataService::Instance();
  const std::string name = fmt::format("{}_{:02}", LevelDataNoToBeLoaded(), loaded.EaseStage);
  auto level = ResolveLevelData(loaded.Level);
  if (!level) {
    LogManager::ReportError(
        LogTag::Level,
        "Loader: {} - Failed to resolve level data for level {} with error: Resolving level data is not successful!",
        LevelLoaderName(), name);
    return false;
  }
  const auto missing = service.FindMissingPacks(level->Variant);
  // No value means that an item belongs to no pack. That cannot be downloaded either, so it is
  // refused like a missing pack.
  if (!missing || !missing->empty()) {
    LogManager::LogWarning(LogTag::Level, "Loader: {} - Level items are not downloaded fully {}", LevelLoaderName(),
                           name);
    // The second name stays empty until ItemDlcFallbackLevelLoader has loaded a level and fills it
    // in. If another loader is refused here later, its decision replaces this one.
    service.DlcFallbackLevelDecisionData = {level->Variant.name(), "", missing,
                                            ItemPackAssetManagementService::GetDownloadedPackIndices()};
    return false;
  }
  // So that a retry gets the level from the same place.
  auto& player = UserPropertiesDao::Instance();
  player.Write([&] {
    player.LastLoadedLevel.Set(Request.LevelIndex);
    player.LastLoadedLevelLoaderType.Set(int(Type()));
    player.LastLoadedLevelIntroductionMapping.Set(Request.ItemPackLevel);
    // Must stand before the hook below, in which DynamicLevelLoader replaces this value with the
    // hash of its stored level.
    player.LastLoadedLevelHash.Set("0");
    // LoadLevel sets the flag again if it had to use its last resort because of a broken level.
    player.SetLastLevelLoadFailed(false);
    OnAfterLevelDataLoaded(*level);
  });
  // Comes last because the level is moved away, and the hook above still reads it.
  service.OnLevelDataLoaded(Request.LevelIndex, std::move(*level));
  return true;
}

// An item type that is still unset or missing after resolving makes the whole level unusable. The
// empty result lets TryStore report it and return false.
std::optional<LevelPair> BaseLevelLoader::ResolveLevelData(const LevelPair& level) const {
  auto resolved = LevelDataResolver::ResolveLevelData(level, Request.LevelIndex);
  if (resolved && AreItemsValid(resolved->Variant.board()) && AreItemsValid(resolved->Variant.goals())) return resolved;
  return {};
}

// The index is used directly here, without the level table that DefaultLevelLoader goes through.
int SuperBallTutorialLevelLoader::LevelDataNoToBeLoaded() const {
  return Request.IsItemPackLevel() ? Request.ItemPackLevel : Request.LevelIndex;
}
// The second condition gives a retry of the same level the tutorial again, even if it is no longer
// due. A level recorded as LastPackSeenLevel is refused in either case.
bool SuperBallTutorialLevelLoader::AreConditionsMetToLoad() const {
  const bool isTutorialDue = SuperBallService::Instance().ShouldShowGameplayTutorial();
  const int lastPackSeenLevel = InventoryService::Instance().GetItemAmount(InventoryType::LastPackSeenLevel);
  const bool isTriedAgain = UserPropertiesDao::Instance().LoadedSuperBallTutorialLevel() == Request.LevelIndex;
  return (isTutorialDue || isTriedAgain) && lastPackSeenLevel != Request.LevelIndex;
}
std::unique_ptr<BaseLevelDataLoader> SuperBallTutorialLevelLoader::CreateLevelDataLoader() const {
  return std::make_unique<SuperBallTutorialLevelDataLoader>(LevelDataNoToBeLoaded());
}
// The lesson counts with the difficulty of the level in whose place it is played.
std::optional<LevelPair> SuperBallTutorialLevelLoader::ResolveLevelData(const LevelPair& level) const {
  auto resolved = BaseLevelLoader::ResolveLevelData(level);
  // Read only for its difficulty. If the replaced level cannot be read, the tutorial is given up
  // as well, and LoadLevel goes on with the other loaders.
  const auto replaced = LevelDataService::Instance().GetClientLevelDataByIndex(LevelDataNoToBeLoaded());
  if (!resolved || !replaced) return {};
  resolved->Variant.set_difficulty(replaced->difficulty());
  return resolved;
}
// AreConditionsMetToLoad compares this with the requested level to recognize a retry.
void SuperBallTutorialLevelLoader::OnAfterLevelDataLoaded(const LevelPair&) const {
  UserPropertiesDao::Instance().LoadedSuperBallTutorialLevel.Set(Request.LevelIndex);
}

int DynamicLevelLoader::LevelDataNoToBeLoaded() const {
  return Request.IsItemPackLevel() ? Request.ItemPackLevel : Request.LevelIndex;
}
// While the failure flag is set no dynamic level is tried, whichever loader had failed. TryStore
// clears the flag when a loader stores a level.
bool DynamicLevelLoader::AreConditionsMetToLoad() const {
  return !UserPropertiesDao::Instance().LastLevelLoadFailed() &&
         DynamicLevelService::ShouldLoadDynamicLevelForLevel(Request.LevelIndex, LevelDataNoToBeLoaded(),
                                                             Request.IsItemPackLevel());
}
std::unique_ptr<BaseLevelDataLoader> DynamicLevelLoader::CreateLevelDataLoader() const {
  return std::make_unique<DynamicLevelDataLoader>(LevelDataNoToBeLoaded());
}
void DynamicLevelLoader::OnAfterLevelDataLoaded(const LevelPair&) const {
  // Without a stored row the hash stays "0", as TryStore has set it.
  if (const auto stored = DynamicLevelDao::Instance().FindByPrimaryKey(LevelDataNoToBeLoaded()))
    UserPropertiesDao::Instance().LastLoadedLevelHash.Set(stored->Hash);
}

// An item pack level names its file directly; other levels use the number that GetLevelDataNo
// found.
int DefaultLevelLoader::LevelDataNoToBeLoaded() const {
  return Request.IsItemPackLevel() ? Request.ItemPackLevel : Request.LevelDataNoMappedByTable;
}
std::unique_ptr<BaseLevelDataLoader> DefaultLevelLoader::CreateLevelDataLoader() const {
  return std::make_unique<DefaultLevelDataLoader>(LevelDataNoToBeLoaded());
}

int ItemDlcFallbackLevelLoader::GetFallbackLevelNo(int levelIndex) {
  constexpr int firstStageLevelCount = 500, lastLevelOfFirstStage = 2000;
  // Taking 1 off before the division and adding it after keeps the place between 1 and 500. Levels
  // 500 and 501 give 500 and 1, level 2000 gives 500, and level 2001 gives 501. This holds for
  // indices from 1 on.
  const int place = (levelIndex - 1) % firstStageLevelCount + 1;
  return levelIndex <= lastLevelOfFirstStage ? place : firstStageLevelCount + place;
}
std::unique_ptr<BaseLevelDataLoader> ItemDlcFallbackLevelLoader::CreateLevelDataLoader() const {
  return std::make_unique<ItemDlcFallbackLevelDataLoader>(LevelDataNoToBeLoaded());
}
// The decision was left by a loader that was refused for missing packs. There may be none, since a
// retry of a fallback level skips the dynamic and the default loader.
void ItemDlcFallbackLevelLoader::OnAfterLevelDataLoaded(const LevelPair& level) const {
  if (auto& decision = LevelDataService::Instance().DlcFallbackLevelDecisionData)
    decision->FallbackLevelName = level.Variant.name();
}
}  // namespace game
