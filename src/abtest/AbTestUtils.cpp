/*
 * Decides whether the player's platform, game version and level let him into a test.
 * GetResultStatus looks up the name of a condition in the table of judges and passes its value to
 * the function found there. The results are folded into one: a single Discard ends the search, and
 * a single Save outweighs any number of Process.
 */
#include "abtest/AbTestUtils.h"

#include <AbAndSegment/abTestCondition.pb.h>

#include <algorithm>

#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "player/InventoryService.h"

namespace game {
using enum ConditionResult;

namespace {
// "> 25" asks for more than 25, and "25" for just that.
struct Comparison {
  char Operation = '=';
  std::string Value;

  // White space goes first, inside the value too, so "> 25" becomes the operation '>' and the
  // value "25". A text without a sign keeps '=' and its whole value.
  explicit Comparison(std::string text) : Value(std::move(text)) {
    std::erase_if(Value, [](unsigned char c) { return std::isspace(c); });
    if (Value.empty()) throw std::runtime_error("a condition has no value");
    if (std::string_view("<=>").find(Value[0]) == std::string_view::npos) return;
    Operation = Value[0];
    Value.erase(0, 1);
  }
};

// The player's level only grows, so a condition that is not met yet may be met later.
ConditionResult JudgeLevel(const std::string& text) {
  const Comparison asked(text);
  const int level = InventoryService::Instance().CurrentLevel(), bound = ParseSafe(asked.Value, -1);
  // For "<25" there is no Save, because a level that has reached 25 never falls below it again.
  if (asked.Operation == '<') return level < bound ? Process : Discard;
  if (level < bound) return Save;
  if (asked.Operation == '=') return level == bound ? Process : Discard;
  // With ">25", level 24 has already given Save above, 25 gives Save here and 26 gives Process.
  // With "25", level 24 gives Save, 25 Process and 26 Discard.
  return level == bound ? Save : Process;
}
ConditionResult JudgeVersion(const std::string& text) {
  const Comparison asked(text);
  const auto version = Version::Parse(asked.Value);
  if (!version) throw std::runtime_error("no version: " + asked.Value);
  const auto order = Constants::GameVersion() <=> *version;
  // A version that does not fit gives Discard, never Save, unlike a level that is still too low.
  return (asked.Operation == '<' ? order < 0 : asked.Operation == '=' ? order == 0 : order > 0) ? Process : Discard;
}
// "ios,android"
ConditionResult JudgePlatform(const std::string& text) {
  const std::string platforms = ToLowerCase(text);
  const auto all = Split(platforms, ",");
  return std::ranges::find(all, Constants::CurrentPlatform) != all.end() ? Process : Discard;
}
// The live event or collection that the test is about checks this itself.
ConditionResult LeaveToOthers(const std::string&) {
  return Process;
}

constexpr std::pair<std::string_view, ConditionResult (*)(const std::string&)> Judges[] = {
    {"platform", JudgePlatform},         {"version", JudgeVersion},       {"level", JudgeLevel},
    {"event_id_e", LeaveToOthers},       {"event_id_gte", LeaveToOthers}, {"collection_id_e", LeaveToOthers},
    {"collection_id_gte", LeaveToOthers}};
}  // namespace

ConditionResult AbTestUtils::GetResultStatus(
    const google::protobuf::RepeatedPtrField<pb::AbTestCondition>& conditions) {
  // A test without conditions is open to everybody, since nothing changes this start value.
  ConditionResult all = Process;
  for (const auto& condition : conditions) {
    const auto judge =
        std::ranges::find(Judges, condition.conditionname(), [](const auto& pair) { return pair.first; });
    // A name that is not in the table counts as Discard, so a new kind of condition keeps the
    // player out until a judge is added for it.
    const ConditionResult one = judge == std::end(Judges) ? Discard : judge->second(condition.conditionvalue());
    LogManager::LogInfo(LogTag::AbTest, "Evaluating condition: {0} with value: {1}. Result: {2}",
                        condition.conditionname(), condition.conditionvalue(), EnumText(one));
    // Conditions after the first Discard are not read, so a faulty value among them does not
    // throw.
    if (one == Discard) return Discard;
    if (one == Save) all = Save;
  }
  return all;
}
}  // namespace game
