/*
 * Reads the event's settings from the server's JSON, and works out which boost bar a number of
 * points has reached. The boost modes exist only if the JSON has them. PlaceOf stores nothing: it
 * goes through the bars from the first one on each call, so the same input gives the same place.
 * The rewards are updated at the end of the constructor, once ranks and priorities are both there.
 */
#include "events/itemhunt/ItemHuntEventData.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "foundation/logging/LogManager.h"
#include "player/RewardUtils.h"

namespace game {
// Leaves out modes without a target: their bar would always be full, and start modes for ever.
ItemHuntBoostModes::ItemHuntBoostModes(const ServerJson& json)
    : _loopType(json["loop_type"].Integer()), _forceOpenCount(json["boost_force_open_count"].Integer()) {
  constexpr int mostPoints = 1'000'000, mostTimes = 100;
  for (const ServerJson& each : json["boost_modes"].Elements()) {
    // Negative targets pass the upper limit and are dropped below. A multiplier of 0 becomes 1, so
    // a mode cannot wipe out what is found.
    const Mode mode{.TargetScore = std::min(each["target_score"].Integer(), mostPoints),
                    .Multiplier = std::clamp(each["multiplier"].Integer(), 1, mostTimes),
                    .Duration = each["duration"].Integer()};
    if (mode.TargetScore > 0) _modes.push_back(mode);
  }
  if (_loopType >= -1) return;
  LogManager::LogError(LogTag::ItemHunt, "An unexpected boost mode value found: {0}", _loopType);
  _loopType = -1;
}

// With targets 10 and 20, loop type 1 and 45 points, the bars end at 10 and 30. The last mode then
// repeats up to 50, which gives index 1, progress 15 and two activations.
ItemHuntBoostModes::Place ItemHuntBoostModes::PlaceOf(int points, std::optional<int64_t> running, int seed) const {
  const int listed = int(_modes.size());
  if (listed == 0) return {};
  // Seeded anew on each call, so the modes drawn for earlier bars come out the same.
  TarvoXorShiftRandom random(seed);
  Place place;
  int64_t start = 0;
  for (int i = 0;; ++i) {
    const bool isRandom = i >= listed && _loopType == 0;
    const int repeated = std::min(_loopType, listed);
    if (i >= listed && _loopType == -1) return {-1, -1, place.ActivationCount, place.ActiveDuration};
    // With three modes and loop type 2, the indexes go on after the last one as 1, 2, 1, 2. Loop
    // types 0 and -1 never reach the division.
    place.Index = i < listed ? i : isRandom ? random.Next(0, listed) : listed - repeated + (i - listed) % repeated;
    const Mode& mode = _modes[size_t(place.Index)];
    const int64_t end = start + mode.TargetScore;
    // With 10 points and a target of 10, a running mode keeps its own full bar. Without one the
    // loop goes on to the next bar at progress 0.
    const bool isRunning = running && points == end;
    place.Progress = isRunning ? mode.TargetScore : int(points - start);
    // A mode that was drawn at random counts as soon as its bar begins.
    if (points >= end || isRandom) {
      ++place.ActivationCount;
      place.ActiveDuration += mode.Duration;
    }
    // The whole duration was added above. Of 300 seconds with 120 left, 180 have run.
    if (isRunning) place.ActiveDuration -= *running;
    if (isRunning || points < end) return place;
    start = end;
  }
}

ItemHuntEventData::ItemHuntEventData(const std::string& json) {
  const auto event = ServerJson::Parse(json)["variant_data"];
  _isThere = !event.IsMissing();
  Variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);
  IsEnabled = event["is_enabled"].Flag();
  ShowUnlockView = event["show_unlock_view"].Flag();
  UnlockLevel = event["unlock_level"].Integer();
  LastJoinDuration = event["last_join_duration"].Integer();
  MatchConfigId = event["match_config_id"].Text();
  if (!event["boost_mode"].IsMissing()) BoostModes.emplace(event["boost_mode"]);

  ConditionalEventRewardData::Table ranks;
  for (const ServerJson& rewards : event["rank_rewards"].Elements())
    ranks.push_back(RewardUtils::DeserializeRewardsData(rewards));
  _rankRewards = {std::move(ranks),
                  ConditionalRewardHelper::DeserializeConditionalRewardDataList(event["conditional_rewards"])};
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(event["conditional_reward_priorities"]);
  UpdateRewards();
}
void ItemHuntEventData::UpdateRewards() {
  _rankRewards.UpdateRewardData(ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities));
}
}  // namespace game
