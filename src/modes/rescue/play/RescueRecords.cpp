/*
 * Builds the two analytics events of a rescue level. Both gather their facts in a Payload, with
 * the current reward from BeginInfo if there is one, and pass it to SendRecord, which adds the
 * level's number and name and nests the facts under level_info. The action event describes the
 * level file; the end event describes how the try went, with figures from the timer, the pile and
 * the session's analytics.
 */
#include "modes/rescue/play/RescueRecords.h"

#include <RescueLevel/RescueLevelData.pb.h>

#include <map>
#include <numeric>

#include "analytics/GameAnalytics.h"
#include "analytics/InventoryRecords.h"
#include "foundation/helpers/EnumName.h"
#include "modes/rescue/feature/RescueFeatureService.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/pile/RescueLevelLayoutBuilder.h"
#include "modes/rescue/play/RescueGameTimerService.h"
#include "modes/rescue/play/RescueGameplayAnalyticsService.h"

namespace game {
namespace {
using LevelFile = Data::RescueLevel::RescueLevelData;

// The type becomes the key as text, and the map hands the types over in ascending order: 3 with 6
// things is added before 12 with 9.
Payload ItemAmounts(const std::map<int, int>& counts) {
  Payload amounts;
  for (const auto& [type, count] : counts) amounts.Add(std::to_string(type), count);
  return amounts;
}
Payload ItemAmounts(const google::protobuf::RepeatedPtrField<Data::RescueLevel::RescueLevelItemData>& entries) {
  std::map<int, int> counts;
  for (const auto& entry : entries) counts[entry.itemtype()] = entry.count();
  return ItemAmounts(counts);
}
// Takes one value from each entry in the order of the entries. The element type is worked out
// without running value, so empty entries give an empty vector.
template <class Entries, class Value>
auto Each(const Entries& entries, Value value) {
  std::vector<decltype(value(*entries.begin()))> values;
  for (const auto& entry : entries) values.push_back(value(entry));
  return values;
}

// Without a current reward the payload stays empty and has no reward_info key. RewardsForAnalytics
// works on a list, so it gets a list of one, and the first result is taken.
Payload BeginInfo() {
  Payload info;
  if (const auto reward = RescueFeatureService::Instance().TryGetCurrentReward())
    info.Add("reward_info", RewardsForAnalytics({&*reward, 1})[0]);
  return info;
}
// Rocks and rules are written as columns: rock_types[1], rock_weights[1] and rock_scales[1] belong
// to the same rock, so the lists of a group must keep the same order and length.
Payload InfoOf(const LevelFile& level) {
  const auto& rocks = level.rocktypes();
  const auto& rules = level.itemgenerationrules();
  const auto until = [](const auto& rule) { return rule.until(); };
  const auto percentage = [](const auto& rule) { return rule.percentage(); };
  return Payload()
      .Add("duration", level.duration())
      .Add("layout_type", level.layouttype())
      .Add("outer_background_type", level.outerbackgroundtype())
      .Add("gameplay_background_type", level.gameplaybackgroundtype())
      .Add("wall_visual_type", level.wallvisualtype())
      .Add("danger_type", level.dangertype())
      .Add("level_start_seed", level.levelstartseed())
      .Add("rock_info", Payload()
                            .Add("rock_types", Each(rocks, [](const auto& rock) { return rock.rocktype(); }))
                            .Add("rock_weights", Each(rocks, [](const auto& rock) { return rock.weight(); }))
                            .Add("rock_scales", Each(rocks, [](const auto& rock) { return rock.scale(); })))
      .Add("rule_info",
           Payload().Add("rule_untils", Each(rules, until)).Add("rule_percentages", Each(rules, percentage)))
      .Add("match_item_info", ItemAmounts(level.items()))
      .Add("item_spawn_info", ItemAmounts(level.itemstospawn()));
}

// If no level is loaded, the event has no value instead of a made-up level number.
void SendRecord(const char* name, EventText text2, EventText text3, Payload info) {
  const auto& loaded = RescueLevelDataService::Instance();
  const LevelFile* level = loaded.RescueLevelData();
  GameAnalytics::Send({.Name = name,
                       .Value = level ? std::optional(level->no()) : std::nullopt,
                       .Text1 = loaded.LoadedRescueLevelName(),
                       .Text2 = std::move(text2),
                       .Text3 = std::move(text3),
                       .Data = JsonBaseData().Add("level_info", info)});
}
}  // namespace

void GameAnalytics::SendRescueLevelActionEvt(RescueLevelDialogType dialogType, RescueLevelDialogActionType action) {
  Payload info = BeginInfo();
  // The event goes out without a loaded level too, but then lacks the facts of the level file.
  if (const LevelFile* level = RescueLevelDataService::Instance().RescueLevelData()) info.Append(InfoOf(*level));
  SendRecord("RescueLevelAction", EnumName(dialogType), EnumName(action), std::move(info));
}

void GameAnalytics::SendRescueLevelEndEvt(bool isWin) {
  const LevelFile* level = RescueLevelDataService::Instance().RescueLevelData();
  // Unlike the action event, the end event is dropped without level data, because fields below
  // read from it.
  if (!level) return;
  const auto left = RescueGameplayAreaService::Instance().GetRemainingMatchItemCounts();
  // Adds up the counts and not the types: 2 things of type 4 and 3 of type 7 give 5.
  const auto sum = [](int total, const auto& entry) { return total + entry.second; };
  Payload info = Payload()
                     .Add("fail_count", RescueFeatureService::Instance().FailCount())
                     .Add("duration_left", int(RoundHalfEven(RescueGameTimerService::Instance().GetRemainingTime())))
                     .Append(BeginInfo())
                     .Add("given_duration", level->duration())
                     .Add("level_start_seed", level->levelstartseed())
                     .Add("initial_items", ItemAmounts(RescueLevelLayoutBuilder::Instance().InitialItemCounts()))
                     .Add("final_items", ItemAmounts(left))
                     .Add("total_remaining_amount", std::accumulate(left.begin(), left.end(), 0, sum));
  // Has to come before info is moved into SendRecord.
  RescueGameplayAnalyticsService::Instance().AddLevelInfo(info);
  SendRecord("RescueLevelEnd", isWin ? "Win" : "Lose", {}, std::move(info));
}
}  // namespace game
