/*
 * Gathers what the services know about the current level into nested payloads and sends them as
 * analytics events. The start report describes the level as it was designed, while the end report
 * also reads the timer, goals, board, tray and session record at the moment of the call, so these
 * must still hold the final state. Nothing is kept here between calls. The fallback decision is
 * the exception among the inputs: reporting it also takes it out of its service.
 */
#include "gameplay/analytics/LevelRecords.h"

#include "LevelData.pb.h"
#include "abtest/services/StarGainAbService.h"
#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"
#include "analytics/RecordSources.h"
#include "database/dao/UserPropertiesDao.h"
#include "events/crownrush/CrownRushEventService.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/helpers/EnumName.h"
#include "gameplay/analytics/GameplayAnalyticsService.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/timer/GameTimerService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataService.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "superball/DynamicSuperBallService.h"
#include "superball/SuperBallService.h"

namespace game {
namespace {
const StarRatios& RatiosOf(const LevelData& level) {
  return StarGainAbService::Instance().GetStarRatios(level.difficulty());
}
int IsSuperBallActive() {
  return SuperBallService::Instance().GetState() == SuperBallState::Active;
}

// Goals come before board items, and each entry of the level gives one element, so a type listed
// twice appears twice here, unlike in the amounts of CountLevelItems.
std::vector<Payload> ItemsOf(const LevelData& level) {
  std::vector<Payload> items;
  const auto add = [&](const auto& entries, bool areGoals) {
    for (const LevelItemData& entry : entries)
      items.push_back(Payload()
                          .Add("type", ItemTypeService::Instance().GetItemType(entry.itemtype(), true))
                          .Add("starting_amount", entry.count())
                          .Add("goal", areGoals));
  };
  add(level.goals(), true);
  add(level.board(), false);
  return items;
}

// Counts the items of an entry's type. Without a value the type is left out of the report.
using CountItems = std::optional<int> (*)(const LevelItemData& entry, bool isGoal);
// Builds the same structure for the start and the end of the level, and `count` decides which
// number stands for an entry. The totals are present even when both are 0.
Payload CountLevelItems(const LevelData& level, CountItems count) {
  Payload report;
  int totals[2]{};
  const auto add = [&](const char* name, const auto& entries, bool areGoals) {
    std::map<int, int> byType;  // the level may list a type twice
    // Keeps the types in the order in which the level first lists them, because iterating over the
    // map would sort them by number.
    std::vector<int> order;
    for (const LevelItemData& entry : entries) {
      // Board entries that are not match items are neither listed nor added to the total. Goals
      // skip this test, so a goal of any type counts.
      if (!areGoals && !ItemTypeService::IsMatchItem(entry.itemtype())) continue;
      const auto amount = count(entry, areGoals);
      if (!amount) continue;
      if (!byType.contains(entry.itemtype())) order.push_back(entry.itemtype());
      byType[entry.itemtype()] = *amount;
      totals[areGoals ? 0 : 1] += *amount;
    }
    Payload amounts;
    for (const int type : order) amounts.Add(std::to_string(type), byType[type]);
    // Without a counted type the whole "goals" or "obstacles" key is missing, not an empty object.
    if (!amounts.IsEmpty()) report.Add(name, amounts);
  };
  add("goals", level.goals(), true);
  add("obstacles", level.board(), false);
  return std::move(report).Add("total_goal_amount", totals[0]).Add("total_obstacle_amount", totals[1]);
}
// This always gives a value, so even an entry with a count of 0 is listed at the start.
std::optional<int> CountAtStart(const LevelItemData& entry, bool) {
  return entry.count();
}
// Asks the live services rather than the entry's own count, so the result is right only while the
// tray, goals and board still hold the finished level.
std::optional<int> CountAtEnd(const LevelItemData& entry, bool isGoal) {
  const auto& goals = GoalService::Instance();
  const int type = entry.itemtype();
  const int inTray = int(MatchService::Instance().GetCollectedMatchItemsWithSpecificType(type).size());
  if (isGoal) {
    // Once no goal is left in the level, every goal type is left out, even if some of its items
    // still lie in the tray. Otherwise a type is dropped only when it is no longer a goal and the
    // tray has none of it.
    if (!goals.DoesRemainingGoalExist() || (inTray == 0 && !goals.IsGoalTypeExist(type))) return {};
    // Items in the tray are added to the open goal count: 2 in the tray and a goal count of 4 give
    // 6.
    return inTray + goals.GetGoalCount(type);
  }
  const int onBoard = GameplayBoardService::Instance().GetItemCount(type);
  // A type that is gone from both board and tray is left out instead of being reported as 0.
  return onBoard + inTray > 0 ? std::optional(onBoard + inTray) : std::nullopt;
}

// Puts stars and failures on one scale, so `starCount` matters only for a win. Reasons without a
// case of their own share -3.
int ResultOf(LevelEndReason reason, int starCount) {
  switch (reason) {
    case LevelEndReason::Win:
      return starCount;
    case LevelEndReason::FailQuit:
      return 0;
    case LevelEndReason::FailSpace:
      return -1;
    case LevelEndReason::FailTime:
      return -2;
    default:
      return -3;
  }
}

Payload JsonLevelStartData(const LevelData& level) {
  const auto& player = UserPropertiesDao::Instance();
  const StarRatios& ratios = RatiosOf(level);
  std::vector<int> starDurations;  // seconds that may have passed
  // A ratio is the part of the duration that must be left, so its complement is the time that may
  // pass: 0.75 of 120 seconds gives 30 here, where the end report gives 90.
  for (const float ratio : ratios) starDurations.push_back(int(RoundHalfEven((1 - ratio) * float(level.duration()))));
  Payload events, eventInfo;
  for (const ActiveEventSource& event : Listed<ActiveEventSource>::All()) {
    // Sources without a start handler are skipped before their id is asked for, and an id of 0
    // means that the event is not reported. The others add their id under their own key and write
    // their fields into the shared `eventInfo`.
    const int id = event.AddToLevelStart ? event.EventId() : 0;
    if (!id) continue;
    events.Add(event.Key, id);
    event.AddToLevelStart(eventInfo);
  }
  // "active_events" is added here even when no event is listed, whereas the end report drops the
  // key.
  return JsonBaseData()
      .Add("level_info", Payload()
                             .Add("seed", LevelDataService::Instance().Seed())
                             .Add("level_no", InventoryService::Instance().CurrentLevel())
                             .Add("level_name", level.name())
                             .Add("try_count", player.TryCount())
                             .Add("fail_count", player.FailCount())
                             .Add("consecutive_win", player.WinStreak())
                             .Add("ease", level.ease())
                             .Add("difficulty", level.difficulty())
                             .Add("duration", level.duration())
                             .Add("star_durations", starDurations)
                             .Add("items", ItemsOf(level))
                             .Add("chiefs_tool_stage", CrownRushEventService::Instance().CurrentStage()))
      .Add("active_events", events)
      .Add("event_info", std::move(eventInfo).Add("is_super_ball_active", IsSuperBallActive()))
      .Add("inventory", JsonInventory().Serialize());
}

Payload LevelInfoAtEnd(const LevelData& level, LevelEndReason reason, int starCount) {
  const auto& levels = LevelDataService::Instance();
  const auto& player = UserPropertiesDao::Instance();
  const auto& timer = GameTimerService::Instance();
  const auto& session = GameplayAnalyticsService::Instance();
  // The win streak is read from GameplayCacheService, not from UserPropertiesDao as in the start
  // report. Remaining and elapsed time are rounded separately, so their sum can differ slightly
  // from the exact one: 59.6 and 60.6 become 60 and 61.
  Payload info = Payload()
                     .Add("item_pack_id", levels.PackIdForEvt)
                     .Add("item_pack_progress", levels.ItemPackProgressForEvt)
                     .Add("seed", levels.Seed())
                     .Add("level_no", InventoryService::Instance().CurrentLevel())
                     .Add("level_name", level.name())
                     .Add("try_count", player.TryCount())
                     .Add("fail_count", player.FailCount())
                     .Add("consecutive_win", GameplayCacheService::Instance().WinStreak)
                     .Add("ease", level.ease())
                     .Add("difficulty", level.difficulty())
                     .Add("given_duration", level.duration())
                     .Add("duration_left", int(RoundHalfEven(timer.GetRemainingTime())))
                     .Add("played_duration", int(RoundHalfEven(timer.GetElapsedTime())));
  if (const auto saved = session.GetSavedStateData(); !saved.empty()) info.Add("saved_state", saved);
  std::vector<float> starDurations;  // seconds that must be left, unlike in the start event
  for (const float ratio : RatiosOf(level)) starDurations.push_back(ratio * float(level.duration()));
  // Both item reports have the same layout and can be compared type by type. A type found only in
  // "initial_items" was dropped by the rules of CountAtEnd.
  info.Add("star_durations", starDurations)
      .Add("initial_items", CountLevelItems(level, CountAtStart))
      .Add("final_items", CountLevelItems(level, CountAtEnd));
  // The session writes its fields directly into `info`, beside those added above, so a new key
  // here must not clash with one of its keys.
  session.AddLevelInfo(info);
  return std::move(info)
      .Add("chiefs_tool_stage", CrownRushEventService::Instance().CurrentStage())
      .Add("result", ResultOf(reason, starCount));
}

Payload JsonLevelEndData(const LevelData& level, LevelEndReason reason, int starCount) {
  const auto& session = GameplayAnalyticsService::Instance();
  Payload eventInfo;
  // Only the events' own fields are collected in this loop. Their ids come from GetActiveEvents
  // below.
  for (const ActiveEventSource& event : Listed<ActiveEventSource>::All())
    if (event.AddToLevelEnd && event.EventId()) event.AddToLevelEnd(eventInfo);
  Payload data = JsonBaseData()
                     .Add("is_corrupted", session.IsCorrupted())
                     .Add("level_info", LevelInfoAtEnd(level, reason, starCount));
  // Leaves out the key of an empty part, so a try without boosters has no "booster_use" at all.
  // Parts added directly with `data.Add` are not tested this way.
  const auto addFilled = [&](const char* key, const Payload& part) {
    if (!part.IsEmpty()) data.Add(key, part);
  };
  addFilled("booster_use", session.GetBoosterData());
  addFilled("active_events", ActiveEventSource::GetActiveEvents());
  data.Add("event_info", std::move(eventInfo).Add("is_super_ball_active", IsSuperBallActive()));
  addFilled("super_ball_dynamic_info", DynamicSuperBallService::Instance().GetAnalyticsData());
  data.Add("inventory", JsonInventory().Serialize());
  addFilled("ego", session.GetEgoData());
  data.Add("holder_info", session.GetHolderInfo());
  addFilled("progress", session.GetProgressData());
  return std::move(data).Add("s2s_enabled", KeyPrefsUtils::IsAppsflyerS2SEnabledByConfig());
}
}  // namespace

// Without a current level nothing is sent, and the caller is not told.
void GameAnalytics::SendLevelStartData() {
  const LevelData* level = LevelDataService::Instance().LevelData();
  if (level) Send({.Name = "LevelStart", .Data = JsonLevelStartData(*level)});
}
// The reason is sent twice: by name in `Text1` and as a number in "result", where a win shows its
// stars instead.
void GameAnalytics::SendLevelEndData(LevelEndReason reason, int starCount) {
  const LevelData* level = LevelDataService::Instance().LevelData();
  if (level)
    Send({.Name = "LevelEnd",
          .Text1 = EnumName(reason),
          .Text3 = level->name(),
          .Data = JsonLevelEndData(*level, reason, starCount)});
}

void GameAnalytics::TrySendDLCFallbackLevelDecisionEvt() {
  // Taking the decision out leaves an empty one behind, so a second call sends nothing until a new
  // decision is stored.
  const auto decision = std::exchange(LevelDataService::Instance().DlcFallbackLevelDecisionData, {});
  if (!decision) return;
  // No recorded set of missing packs is reported as an empty list. The set also makes the indices
  // ascending and unique.
  const auto missing = decision->MissingPackIndices.value_or(std::set<int>());
  const EventText fallback = decision->FallbackLevelName.empty() ? EventText() : decision->FallbackLevelName;
  Send({.Name = "DLCFallbackLevelDecision",
        .Data = JsonBaseData()
                    .Add("missed_level_name", decision->MissedLevelName)
                    .Add("fallback_level_name", fallback)
                    .Add("missing_itempacks", std::vector<int>(missing.begin(), missing.end()))
                    .Add("downloaded_itempacks", decision->DownloadedPackIndices)});
}
// Unlike the start and end events, this is sent even without a current level. The message then
// ends without a name.
void GameAnalytics::SendLevelFailedToLoad() {
  const LevelData* level = LevelDataService::Instance().LevelData();
  SendDynamicLevelsErrorData("-1", 202, "Failed to load level " + (level ? level->name() : ""));
}
}  // namespace game
