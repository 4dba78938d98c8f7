/*
 * Takes a snapshot of the running level and later decides whether it can be played on. Collecting
 * asks the services for time, offers, goals, tray and board, and settles what is still in motion,
 * such as doomed goal items or falling boosters, as if it had already happened. The board and the
 * goals travel as an encoded level message inside the save, the tray as a plain list. On the way
 * back the version and the level number are checked first; loading then checks age, content and
 * downloaded packs before the level service gets the level.
 */
#include "levels/saves/GameplaySaveData.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Base64.h"
#include "foundation/app/ApplicationStateService.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TimeUtils.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/boosters/GameplayPrelevelBoosterService.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/items/EventItem.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/items/MatchItemTargetService.h"
#include "gameplay/offers/EgoService.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/timer/GameTimerService.h"
#include "gameplay/tray/MatchService.h"
#include "gameplay/tutorials/GameplayTutorialService.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/LevelDataUtils.h"
#include "levels/data/LevelPair.h"
#include "levels/packs/ItemPackAssetManagementService.h"
#include "levels/session/PrelevelBoosterService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"

namespace game {
namespace {
constexpr int MatchSize = MatchService::MatchSize;

// Removes three neighbours of one type, because they have matched or are about to.
void RemoveCompletedThrees(std::vector<int>& types) {
  int run = 0;
  // Stops at index 1, because each step also looks at the left neighbour; an empty list or a
  // single item is left as it is.
  for (size_t i = types.size(); i-- > 1;) {
    run = types[i] == types[i - 1] ? run + 1 : 0;
    if (run != MatchSize - 1) continue;
    types.erase(types.begin() + long(i) - 1, types.begin() + long(i) + 2);
    --i;
  }
}

// Items that were on their way when the level was saved may be missing. Adds some, so that no type is left with one or
// two.
int TryFixUnmatchableItemCount(int type, int count, const std::vector<int>& tray) {
  if (!ItemTypeService::IsMatchItem(type) || count % MatchSize == 0) return count;
  const int tooMany = (count + int(std::ranges::count(tray, type))) % MatchSize;
  // Rounds up to the next full three, counting the tray: 4 on the board and 1 in the tray make 5,
  // so tooMany is 2 and the result is 4 - 2 + 3 = 5, which makes 6 together. As tooMany is at most
  // 2, the count never shrinks.
  return tooMany == 0 ? count : count - tooMany + MatchSize;
}
}  // namespace

// One list serves both writing and reading. It holds pointers into this object, which must
// therefore outlive it. Stored saves use these keys, so a key stays as it is even where the member
// is called something else, as with the one for tutorials.
std::vector<JsonField> GameplaySaveData::Fields() {
  return {{"appVersion", &AppVersion},
          {"saveDataVersion", &SaveDataVersion},
          {"savedAt", &SavedAt},
          {"levelIndex", &LevelIndex},
          {"levelDataNo", &LevelDataNo},
          {"seed", &Seed},
          {"timeOfferPurchaseCount", &TimeOfferPurchaseCount},
          {"spaceOfferPurchaseCount", &SpaceOfferPurchaseCount},
          {"currentLevelData", &CurrentLevelData},
          {"collectedItemTypes", &CollectedItemTypes},
          {"initialTime", &InitialTime},
          {"remainingTime", &RemainingTime},
          {"gameState", &GameState},
          {"gameplayAnalyticsSessionData", &GameplayAnalyticsSessionData},
          {"didStartAnyTutorialsInThisSession", &IsLessonToCome},
          {"collectedGoalTypes", &CollectedGoalTypes},
          {"collectedGoalCounts", &CollectedGoalCounts},
          {"gameplayCacheService", &GameplayCache},
          {"lastShownCrateDifficulty", &LastShownCrateDifficulty},
          {"isLightningComing", &IsLightningComing}};
}

GameplaySaveData GameplaySaveData::Collect() {
  // Starts from a new object, because the two collecting methods append to its lists.
  GameplaySaveData data;
  data.AppVersion = Constants::GameVersion().ToString();
  data.SaveDataVersion = CurrentSaveDataVersion;
  data.SavedAt = TimeUtils::CurrentUtcTimeInSeconds();
  data.CollectLevelData();
  data.CollectItemData();
  data.GameplayCache = GameplayCacheService::Instance().Serialize();
  data.GameplayAnalyticsSessionData = GameplayAnalyticsService::Instance().SerializeSessionData();
  if (const auto& crate = ApplicationStateService::Instance().LastShownCrateData)
    data.LastShownCrateDifficulty = crate->Difficulty;
  return data;
}

void GameplaySaveData::CollectLevelData() {
  const auto& levels = LevelDataService::Instance();
  // The player's own level, which CheckSaveDataValidity compares on return. LevelDataNo is the
  // number of the level data that was loaded, and goes back to LevelDataService together with the
  // seed.
  LevelIndex = InventoryService::Instance().CurrentLevel();
  LevelDataNo = levels.LoadedLevelIndex();
  Seed = levels.Seed();
  const auto& timer = GameTimerService::Instance();
  // A freeze is saved as remaining time. It only adds to the initial time if the remaining time would exceed that,
  // because a longer initial time makes stars harder to get.
  RemainingTime = timer.GetRemainingTime() + timer.GetExpectedTime() + timer.GetFreezeTime();
  // With an initial time of 180, 170 left and a freeze of 20, both become 190; with 100 left, they
  // are 180 and 120. The maximum also keeps the rule that FindFault checks, that no more time
  // remains than there was at first.
  InitialTime = std::max(timer.GetInitialTime() + timer.GetExpectedTime(), RemainingTime);
  GameState = int(GameManager::Instance().State());
  const auto& offers = EgoService::Instance();
  TimeOfferPurchaseCount = offers.TimeOfferPurchaseCount();
  SpaceOfferPurchaseCount = offers.SpaceOfferPurchaseCount();
  IsLightningComing = GameplayPrelevelBoosterService::Instance().IsLightningComing();
  IsLessonToCome = GameplayTutorialService::Instance().LessonsToCome.IsLocked();
  // Both lists grow in step, so that the same position in each belongs to the same goal.
  for (const auto& [type, count] : GoalService::Instance().CollectedItems()) {
    CollectedGoalTypes.push_back(type);
    CollectedGoalCounts.push_back(count);
  }
}

void GameplaySaveData::CollectItemData() {
  // A tray whose clearing was paid for is saved as empty, even if the brush still waits for the clock.
  if (!GameplaySceneStateService::Instance().EgoSpaceLock.IsLocked())
    for (const MatchItem* item : MatchService::Instance().GetMatchItems(GoalFilter::All))
      CollectedItemTypes.push_back(item->ItemType());
  // The tray must be final before goals and board are written, because their counts are rounded
  // with what lies in it.
  RemoveCompletedThrees(CollectedItemTypes);

  // Works on a copy, so the level being played is not changed. What is not replaced below, such as
  // the name, is saved as it was loaded.
  LevelData level = *LevelDataService::Instance().LevelData();
  const auto replace = [this](auto& entries, const std::vector<LevelItemData>& present) {
    entries.Clear();
    for (const LevelItemData& entry : present) {
      *entries.Add() = entry;
      entries.rbegin()->set_count(TryFixUnmatchableItemCount(entry.itemtype(), entry.count(), CollectedItemTypes));
    }
  };
  // Goal items that boosters are about to destroy count as collected, so that the booster is not wasted. Only if no
  // goal would be left are they saved as still to be collected.
  auto goals = GoalService::Instance().GetGoalData();
  for (LevelItemData& goal : goals)
    goal.set_count(goal.count() - MatchItemTargetService::Instance().CountDoomedGoalItems(goal.itemtype()));
  // A goal whose remaining items are all doomed is finished: with 3 left and 3 doomed it goes,
  // while one with 6 left and 2 doomed stays with 4, before rounding.
  std::erase_if(goals, [](const LevelItemData& goal) { return goal.count() <= 0; });
  // Asks again because the counts in the first list have been lowered. This list can be empty too,
  // if the last goal is already reached; FindFault accepts that.
  if (goals.empty()) goals = GoalService::Instance().GetGoalData();
  replace(*level.mutable_goals(), goals);
  replace(*level.mutable_board(), GameplayBoardService::Instance().GetBoardData());
  // Boosters that are about to fall are saved as lying on the board.
  if (const int coming = PrelevelBoosterService::Instance().ComingWinStreakBoosters())
    for (const int type : {ItemTypeService::LightningBoosterItemIndex, ItemTypeService::ClockBoosterItemIndex}) {
      // Must come after the board was replaced, since that clears the field. The boosters get
      // entries of their own, even if the board already has some of that type.
      LevelItemData& entry = *level.add_board();
      entry.set_itemtype(type);
      entry.set_count(coming);
    }
  // The message is binary, and a JSON string cannot hold arbitrary bytes.
  CurrentLevelData = ToBase64(level.SerializeAsString());
}

bool GameplaySaveData::CheckSaveDataValidity() const {
  const std::string version = Constants::GameVersion().ToString();
  // Another version of the game is only logged, since an update alone does not spoil a save; the
  // version of the data decides.
  if (version != AppVersion)
    LogManager::LogWarning(LogTag::Gameplay,
                           "Loading a gameplay save data from different game version! Current app version: {}, Save "
                           "data app version: {}",
                           version, AppVersion);
  if (SaveDataVersion < CurrentSaveDataVersion) {
    LogManager::LogError(LogTag::Gameplay,
                         "Loading a gameplay save data from different save data version! Expected data version: {}, "
                         "Save data version: {}",
                         CurrentSaveDataVersion, SaveDataVersion);
    return false;
  }
  // A save belongs to one level only: one made at level 41 is refused once the player is at 42.
  const int currentLevel = InventoryService::Instance().CurrentLevel();
  if (currentLevel == LevelIndex) return true;
  LogManager::LogError(LogTag::Gameplay,
                       "Loading a gameplay save data for a different level! Expected level index: {}, Save data level "
                       "index: {}",
                       currentLevel, LevelIndex);
  return false;
}

bool GameplaySaveData::IsExpired() const {
  const int64_t now = TimeUtils::CurrentUtcTimeInSeconds();
  if (SavedAt == 0)
    LogManager::LogWarning(LogTag::Gameplay,
                           "Save data saved at time doesn't exist, can't check if it is expired or not.");
  // A save without a time counts as fresh. The limit itself still passes: an age of 1209600
  // seconds, which is 14 days, is accepted, and one second more is not.
  if (SavedAt == 0 || SavedAt >= now - SaveDataExpiryDurationInSeconds) return false;
  LogManager::LogError(LogTag::Gameplay,
                       "Loading an expired gameplay save data! Save data saved at: {} (UTC), Current time: {} (UTC), "
                       "Expiry time: {} (UTC)",
                       SavedAt, now, SavedAt + SaveDataExpiryDurationInSeconds);
  return true;
}

std::string GameplaySaveData::FindFault(const LevelPair& level) const {
  // Ordinary items must have data in the item service; the only others accepted are the three
  // special types and the event items.
  const auto isKnown = [](int type) {
    if (ItemTypeService::IsMatchItem(type)) return ItemTypeService::Instance().GetItemData(type) != nullptr;
    return type == ItemTypeService::LightningBoosterItemIndex || type == ItemTypeService::ClockBoosterItemIndex ||
           type == ItemTypeService::SuperBallItemIndex || EventItem::Find(type);
  };
  const auto isEntryKnown = [&](const LevelItemData& entry) { return isKnown(entry.itemtype()); };
  if (!std::ranges::all_of(level.Variant.goals(), isEntryKnown) ||
      !std::ranges::all_of(level.Variant.board(), isEntryKnown) || !std::ranges::all_of(CollectedItemTypes, isKnown))
    return "a thing that does not exist";
  if (level.Variant.goals_size() > GoalService::MaxGoalCount) return "too many goals";
  if (CollectedItemTypes.size() > MatchService::MaxMatchItemCount) return "too many things in the tray";
  // LoadGameState walks the types and reads the count at the same position, so a shorter list of
  // counts would be read past its end.
  if (CollectedGoalTypes.size() != CollectedGoalCounts.size()) return "goals without a count";
  // Written as a negated range so that a time that is not a number is refused too, since its
  // comparisons are false.
  if (!(RemainingTime >= 0 && RemainingTime <= InitialTime)) return "more time than there was";
  // The same range of states that GameplaySaveService agrees to save.
  if (GameState < int(GameState::Playing) || GameState > int(GameState::TimeOffer)) return "it had not begun";
  // No goals are left if the level was saved after the last tap, but before the player was told that he has won.
  return level.Variant.goals().empty() ? "" : LevelDataUtils::FindFault(level.Base, level.Variant);
}

bool GameplaySaveData::TryLoadLevelData() const {
  if (IsLessonToCome) LogManager::LogWarning(LogTag::Level, "The level that was left begins anew with its lesson.");
  // A level with a lesson starts over instead of being resumed, so its age no longer matters.
  if (IsLessonToCome || IsExpired()) return false;
  LevelPair level;
  const auto bytes = FromBase64(CurrentLevelData);
  const bool isLevel = bytes && level.Variant.ParseFromString(*bytes);
  level.Base = LevelDataService::CreateDummyLevelBaseData(level.Variant);
  // If decoding or parsing failed, the content is not looked at; the fault is then simply that
  // there is no level.
  if (const std::string fault = isLevel ? FindFault(level) : "no level"; !fault.empty()) {
    LogManager::LogError(LogTag::Level, "The level that was left cannot go on: {}", fault);
    return false;
  }
  auto& levels = LevelDataService::Instance();
  const auto missing = levels.FindMissingPacks(level.Variant);
  // Goes on only if the list of missing packs is known and empty; without a list the level is
  // treated as not downloaded.
  if (missing && missing->empty()) {
    levels.LoadSaveData(level, LevelDataNo, Seed);
    return true;
  }
  LogManager::ReportError(LogTag::Level, "Level items are not downloaded for last saved data fully for level {0}.",
                          LevelDataNo);
  // Leaves a record of which packs the level lacks and which are there, before the caller is told
  // that it cannot go on.
  levels.DlcFallbackLevelDecisionData = {level.Variant.name(), "", missing,
                                         ItemPackAssetManagementService::GetDownloadedPackIndices()};
  return false;
}
}  // namespace game
