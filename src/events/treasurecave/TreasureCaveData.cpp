/*
 * Reads the settings of a treasure cave from the server's JSON and judges whether they can be
 * played. The constructor takes the values as they come; IsUsable then has to be asked before the
 * multipliers are used by index. GetSegmentData answers for every index, with an empty segment
 * where there is none.
 */
#include "events/treasurecave/TreasureCaveData.h"

#include <algorithm>

#include "events/treasurecave/TreasureCaveBots.h"
#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
namespace {
std::vector<int> Integers(const ServerJson& list) {
  std::vector<int> numbers;
  for (const ServerJson& entry : list.Elements()) numbers.push_back(entry.Integer());
  return numbers;
}
TreasureCaveSegmentData ReadSegment(const ServerJson& segment) {
  TreasureCaveSegmentData read;
  for (const ServerJson& entry : segment["winners_count_weights"].Elements())
    read.WinnersCountWeight.push_back({entry["winner_count"].Integer(), entry["winner_weight"].Integer()});
  for (const ServerJson& entry : segment["item_change_ratios"].Elements())
    read.ItemChangeRatios.push_back(float(entry.Number()));
  return read;
}
// Longer lists are fine, since the surplus entries are not reached; negative numbers are not.
bool AreCounts(const std::vector<int>& numbers, int least) {
  return int(numbers.size()) >= least && std::ranges::all_of(numbers, [](int number) { return number >= 0; });
}
}  // namespace

TreasureCaveData::TreasureCaveData(const std::string& json) {
  const auto event = ServerJson::Parse(json);
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(event);
  _cooldownDurationInMinutes = event["cooldown_duration"].Integer();
  _totalStepCount = event["step_count"].Integer();
  _levelMultipliers = Integers(event["level_difficulty_multipliers"]);
  _stepEliminationMultipliers = Integers(event["step_elimination_multipliers"]);
  const auto joinFlow = event["join_flow_behaviour"];
  // The numbers are cast directly: 0 is None, 1 Session, 2 Win and 3 Try. Reordering the
  // enumerators would change what the server's data means; the same goes for the item change type
  // below.
  _joinFlowShowBehaviourType = TreasureCaveJoinFlowShowBehaviourType(joinFlow["type"].Integer());
  _joinPopupCounterThreshold = joinFlow["counter_threshold"].Integer();
  _shownJoinPopupCap = joinFlow["shown_popup_cap"].Integer();
  _itemChangeType = TreasureCaveItemChangeType(event["item_change_type"].Integer());
  _rewardAmount = RewardUtils::DeserializeRewardData(event["reward_data"]).Amount;
  // The order must be kept, as the segment index of the player points into this list.
  for (const ServerJson& segment : event["segments"].Elements()) _segments.push_back(ReadSegment(segment));
}

// A path without steps would be won at once.
bool TreasureCaveData::IsUsable() const {
  // With 7 steps there must be at least 7 step multipliers and 6 for difficulty, because
  // TreasureCaveBots::SimulateEvent reads them unchecked. Segments are not tested, since an empty
  // one still leads to the fallback number of opponents.
  return _totalStepCount > 0 && _totalStepCount <= MostSteps && _rewardAmount > 0 && _cooldownDurationInMinutes >= 0 &&
         AreCounts(_levelMultipliers, TreasureCaveBots::DifficultyCount) &&
         AreCounts(_stepEliminationMultipliers, _totalStepCount);
}

const TreasureCaveSegmentData& TreasureCaveData::GetSegmentData(int index) const {
  // Static, so that the returned reference outlives the call.
  static const TreasureCaveSegmentData none;
  return index >= 0 && index < int(_segments.size()) ? _segments[size_t(index)] : none;
}
}  // namespace game
