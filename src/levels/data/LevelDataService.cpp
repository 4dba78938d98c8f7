/*
 * Turns the index of a player's level into a level data number and runs the level loaders in a
 * fixed order until one of them stores a level here. LoadCurrentLevel calls LoadLevel, which
 * passes one request to the loaders; a loader that succeeds calls back into OnSeedChanged first
 * and OnLevelDataLoaded last. The record of the last load in UserPropertiesDao decides which
 * loaders a retry may use. The level table is filled by the constructor, and GetLevelDataNo looks
 * into it for indices above ClientLevelFileCount.
 */
#include "levels/data/LevelDataService.h"

#include "abtest/services/LevelTableAbService.h"
#include "analytics/RecordSources.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/device/CrashReporter.h"
#include "engine/files/Resources.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelLoader.h"
#include "levels/data/RandomService.h"
#include "levels/dynamic/DynamicLevelService.h"
#include "levels/packs/ItemPackAssetManagementService.h"
#include "levels/packs/PackJourneyService.h"
#include "player/InventoryService.h"
#include "player/UserService.h"

namespace game {
namespace {
constexpr auto LevelTablePath = "Datasets/LevelTable";
}

// The AB table replaces the client table as a whole; the two are not merged. If neither can be
// read, the table stays empty and GetLevelDataNo gives substitutes for levels above 9250.
LevelDataService::LevelDataService() {
  const std::string& tableOfTest = LevelTableAbService::Instance().GetLevelTableData();
  if (!tableOfTest.empty()) {
    LogManager::LogInfo(LogTag::Level, "Level table AB data found, using AB level table.");
    LoadLevelTable(tableOfTest);
    return;
  }
  LogManager::LogInfo(LogTag::Level, "There are no existing level table AB data, using client level table.");
  if (const auto table = Resources::Instance().ReadText(LevelTablePath))
    LoadLevelTable(*table);
  else
    LogManager::LogError(LogTag::Level, "Couldn't load level table! Error: {0}", "it cannot be read");
}
// Defined here because the header only declares LevelPair, and unique_ptr needs the full type to
// destroy it.
LevelDataService::~LevelDataService() = default;

const Data::Level::LevelData* LevelDataService::LevelData() const {
  return _level ? &_level->Variant : nullptr;
}
const Data::Level::LevelBaseData* LevelDataService::LevelBaseData() const {
  return _level ? &_level->Base : nullptr;
}

// A broken line is reported and passed over while the others are kept, so it costs one level and
// not the table. The loop starts at 1 because the first line is not read as data.
void LevelDataService::LoadLevelTable(std::string_view text) {
  const auto complain = [](std::string_view what) {
    LogManager::LogError(LogTag::Level, "Can't parse level table CSV! {}!", what);
  };
  _levelTable.clear();
  const auto lines = Split(text, "\n");
  for (size_t line = 1; line < lines.size(); ++line) {
    const auto fields = Split(lines[line], ",");
    if (fields.size() != 2) {
      complain("Separator error");
      continue;
    }
    // Both are optionals, so the tests below ask whether there is a number, not whether it is
    // zero. A target of 0 is stored here and refused later by GetLevelDataNo. For a duplicate
    // index, emplace keeps the first target.
    const auto levelIndex = ParseInt(fields[0]), target = ParseInt(fields[1]);
    if (!levelIndex)
      complain("Level index error");
    else if (!target)
      complain("Level target error");
    else if (!_levelTable.emplace(*levelIndex, *target).second)
      complain("Duplicate level index");
  }
  LogManager::LogInfo(LogTag::Level, "Level table loaded successfully.");
}

// If the table holds the ten keys 9251 to 9260, level 9273 goes back to 9263 and then to 9253,
// whose target is returned. A key that hits a gap in the table goes back one more round. The
// search gives up below the smallest key.
int LevelDataService::GetLevelDataNo(int levelIndex) const {
  if (levelIndex <= ClientLevelFileCount) return levelIndex;
  // The table's levels come again and again, so a level beyond its end is looked up one round earlier.
  if (!_levelTable.empty())
    for (long key = levelIndex; key >= _levelTable.begin()->first; key -= long(_levelTable.size()))
      if (const auto found = _levelTable.find(int(key)); found != _levelTable.end()) {
        if (found->second == 0) break;
        return found->second;
      }
  // Level 9300 gets 1000 + 300 = 1300. The result lies between 1000 and 1999, within the range of
  // shipped numbers, and depends on the index alone, so a retry gets the same substitute.
  constexpr int firstSubstitute = 1000, substitutes = 1000;
  LogManager::LogError(LogTag::Level, "Level table is corrupted! Loading a substitute for level {}.", levelIndex);
  CrashReporter::Instance().LogEvent("LevelTableCorrupted", {{"user_id", UserService::Instance().UserId()}});
  return firstSubstitute + levelIndex % substitutes;
}

// Ease 1 and a fail count of 0 are passed, so the player's own fail count does not enter. The
// variant is copied out because the loader that holds it ends with this call.
std::unique_ptr<Data::Level::LevelData> LevelDataService::GetClientLevelData(int levelDataNo) const {
  DefaultLevelDataLoader loader(levelDataNo);
  loader.OverrideEase(1);
  return loader.Load(0) ? std::make_unique<Data::Level::LevelData>(loader.Level.Variant) : nullptr;
}
std::unique_ptr<Data::Level::LevelData> LevelDataService::GetClientLevelDataByIndex(int levelIndex) const {
  return GetClientLevelData(GetLevelDataNo(levelIndex));
}

bool LevelDataService::LoadCurrentLevel() {
  const int currentLevel = InventoryService::Instance().CurrentLevel();
  const bool isLoaded = LoadLevel(currentLevel, true);
  // After a failure the flag stays up, so TryReloadCurrentLevelIfRequired makes another attempt.
  _isLevelReloadRequired = !isLoaded;
  return isLoaded;
}

bool LevelDataService::LoadLevel(int levelIndex, bool tryUseDynamicLevels) {
  const int itemPackLevel = PackJourneyService::Instance().TryGetItemPackLevelNo(levelIndex);
  SetPackProgressForEvt(levelIndex);
  const LevelRequest request{levelIndex, itemPackLevel, GetLevelDataNo(levelIndex)};
  // A retry gets the level from the same place as the first try, even if a newer one has arrived since.
  auto& player = UserPropertiesDao::Instance();
  // The record counts only if it belongs to this level. For another level it reads as Unknown,
  // which lifts all the limits below.
  const auto before = player.LastLoadedLevel() == levelIndex ? LevelLoaderType(player.LastLoadedLevelLoaderType())
                                                             : LevelLoaderType::Unknown;
  const bool wasFallback = before == LevelLoaderType::ItemDlcFallback;
  const bool wasShipped = before == LevelLoaderType::Default || wasFallback;
  // What was loaded but could not be built would fail again, so only later loaders get a chance.
  const auto broken = player.LastLevelLoadFailed() ? before : LevelLoaderType::Unknown;
  // Relies on the order of the enum values. If Dynamic (2) is broken, the tutorial (1) and Dynamic
  // are out while Default (3) may run; Unknown (0) lets every loader run.
  const auto mayTry = [broken](LevelLoaderType type) { return broken < type; };

  if (mayTry(LevelLoaderType::SuperBallTutorial) && SuperBallTutorialLevelLoader(request).TryLoadLevel()) return true;
  // A level last taken from the shipped files stays with them, so a dynamic level that arrives
  // between two tries does not replace it.
  if (!wasShipped && tryUseDynamicLevels && mayTry(LevelLoaderType::Dynamic) &&
      DynamicLevelLoader(request).TryLoadLevel())
    return true;
  if (!wasFallback && mayTry(LevelLoaderType::Default) && DefaultLevelLoader(request).TryLoadLevel()) return true;
  // The fallback is for items that are not downloaded yet. A shipped level that was loaded had all its items, so the
  // fallback is skipped if that one could not be built.
  if (mayTry(LevelLoaderType::Default) && ItemDlcFallbackLevelLoader(request).TryLoadLevel()) return true;
  // Item pack level 0 and the same number twice make the loader read file 155 directly. TryStore
  // then records 155 as the last loaded level, so the next call for another index finds no
  // matching record and starts with all loaders again.
  if (!DefaultLevelLoader({FallbackLevel, 0, FallbackLevel}).TryLoadLevel()) return false;
  if (broken == LevelLoaderType::Unknown) return true;
  // Remembers the loader whose level is broken, so that it is not tried again until this level is won.
  player.Write([&] {
    // TryStore has just recorded level 155 and cleared the failure flag. Without writing all three
    // values back, the next try would run into the broken level again.
    player.LastLoadedLevel.Set(levelIndex);
    player.LastLoadedLevelLoaderType.Set(int(broken));
    player.SetLastLevelLoadFailed(true);
  });
  return true;
}

bool LevelDataService::TryReloadCurrentLevelIfRequired() {
  if (!_isLevelReloadRequired) return true;
  LogManager::LogInfo(LogTag::Level, "Reloading level due to level reload request.");
  return LoadCurrentLevel();
}

// Loaders call this before they resolve a level, because resolving draws from the generator that
// is seeded here.
void LevelDataService::OnSeedChanged(int seed) {
  _seed = seed;
  LevelGenerationRandomService::Instance().Initialize(seed);
  LogManager::LogInfo(LogTag::Level, "Level seed initialized to {}", seed);
}

// Frees the level held before, so pointers taken earlier from LevelData() or LevelBaseData() must
// not be used after this call.
void LevelDataService::OnLevelDataLoaded(int loadedLevelIndex, LevelPair level) {
  _loadedLevelIndex = loadedLevelIndex;
  _level = std::make_unique<LevelPair>(std::move(level));
}

// The saved level is taken as it is: no loader runs, nothing is resolved again, and the player's
// load record is not written.
void LevelDataService::LoadSaveData(const LevelPair& level, int loadedLevelIndex, int seed) {
  OnLevelDataLoaded(loadedLevelIndex, level);
  OnSeedChanged(seed);
  SetPackProgressForEvt(loadedLevelIndex);
}
void LevelDataService::SetPackProgressForEvt(int levelIndex) {
  const auto [packId, progress] = DynamicLevelService::GetPackIdAndIntroProgress(
      levelIndex, PackJourneyService::Instance().GetNextItemPackToUnlockIndex(levelIndex));
  PackIdForEvt = packId;
  ItemPackProgressForEvt = progress;
}

// Each size is the variant's own count, so goals of 6 and 9 get the sizes 6 and 9. The lists of
// both messages then have equal lengths, as the checks in LevelDataUtils demand.
Data::Level::LevelBaseData LevelDataService::CreateDummyLevelBaseData(const Data::Level::LevelData& variant) {
  Data::Level::LevelBaseData base;
  base.set_no(variant.no());
  for (const auto& goal : variant.goals()) base.add_goalmaxsizes(goal.count());
  for (const auto& entry : variant.board()) base.add_boardmaxsizes(entry.count());
  return base;
}

// No value if one of the items belongs to no pack.
static std::optional<std::set<std::string>> GetPackIdsUsedInLevelData(const Data::Level::LevelData& level) {
  std::set<std::string> packs;
  for (const auto* entries : {&level.goals(), &level.board()})
    for (const LevelItemData& entry : *entries) {
      if (!ItemTypeService::IsMatchItem(entry.itemtype())) continue;
      const std::string pack = ItemTypeService::Instance().GetItemPackId(entry.itemtype());
      if (pack.empty()) {
        LogManager::LogWarning(LogTag::Level, "Item type {} in level {} has no pack id.", entry.itemtype(),
                               level.name());
        // This is an optional without a value, not an empty set. An empty set would say that the
        // level needs no pack at all.
        return {};
      }
      packs.insert(pack);
    }
  return packs;
}
std::optional<std::set<int>> LevelDataService::FindMissingPacks(const Data::Level::LevelData& level) const {
  const auto packs = GetPackIdsUsedInLevelData(level);
  if (!packs) return {};
  return ItemPackAssetManagementService::GetMissingPacks(*packs);
}

Payload LevelDataService::GetLevelInfoForAnalytics() const {
  return Payload()
      .Add("level_no", _loadedLevelIndex)
      .Add("level_name", _level ? _level->Variant.name() : "NOT_LOADED")
      .Add("seed", _seed);
}
// The lambda asks the service each time it runs, so the payload describes the level loaded at that
// moment.
static const Listed<LoadedLevelSource> Loaded{
    {0, [] { return LevelDataService::Instance().GetLevelInfoForAnalytics(); }}};
}  // namespace game
