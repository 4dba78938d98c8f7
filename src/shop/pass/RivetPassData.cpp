/*
 * Reads a season pass from the server's JSON and works out how far a number of stars leads and
 * which rewards are still unclaimed. The lists are taken as they come, so IsUsable has to be asked
 * before steps and rewards are looked up. Reward reads only the current rewards, which
 * UpdateRewards builds from the basic ones and must rebuild when the player's condition changes.
 * Targets, places and unclaimed rewards all use one step numbering, with the extra steps behind
 * the normal ones.
 */
#include "shop/pass/RivetPassData.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "player/RewardUtils.h"

namespace game {
using enum PassPathType;

namespace {
std::vector<int> Integers(const ServerJson& list) {
  std::vector<int> integers;
  // An entry that is no integer becomes -1 instead of being dropped. The other targets keep their
  // places, and IsUsable rejects the pass.
  for (const ServerJson& each : list.Elements()) integers.push_back(each.Integer(-1));
  return integers;
}
std::vector<ChestRewardData> Rewards(const ServerJson& steps) {
  std::vector<ChestRewardData> rewards;
  for (const ServerJson& step : steps.Elements())
    rewards.push_back({step["chest_type"].Integer(), RewardUtils::DeserializeRewardsData(step["rewards"])});
  return rewards;
}
}  // namespace

RivetPassData::RivetPassData(const std::string& json) {
  const auto pass = ServerJson::Parse(json);
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(pass);
  constexpr int usual = 500;
  _priorities = {pass["shop_entry_priority"].Integer(usual), pass["life_refill_banner_priority"].Integer(usual),
                 pass["space_ego_banner_priority"].Integer(usual), pass["time_ego_banner_priority"].Integer(usual)};
  _targets = Integers(pass["targets"]);
  _extraTargets = Integers(pass["extra_targets"]);
  _repeatsLastExtraReward = pass["repeat_last_reward"].Flag();

  // The current rewards stay empty here, until the call of UpdateRewards at the end of the
  // constructor.
  const auto read = [&](const char* rewards, const char* overrides) -> Path {
    return {Rewards(pass[rewards]), ConditionalRewardHelper::DeserializeConditionalRewardDataList(pass[overrides]), {}};
  };
  At(Free) = read("free_rewards", "conditional_free_rewards");
  At(Premium) = read("pass_rewards", "conditional_premium_rewards");
  At(Extra) = read("extra_rewards", "conditional_extra_rewards");
  _conditions =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(pass["conditional_reward_priorities"]);
  // Must come last, as it needs the paths and the conditions. Without it, Reward would throw on
  // its empty lists.
  UpdateRewards();
}

bool RivetPassData::IsUsable() const {
  // The player's record has a bit for each reward.
  constexpr int mostSteps = RivetPassMetaEntity::ExtraPathTypeIndexStart, mostExtraSteps = 64 - mostSteps;
  // A target of 0 is allowed: that step is reached together with the one before. A negative one
  // would add stars in PlaceOf instead of using them up.
  const auto isTarget = [](int target) { return target >= 0; };
  return !_targets.empty() && NormalStepCount() <= mostSteps && ExtraStepCount() <= mostExtraSteps &&
         At(Free).Rewards.size() == _targets.size() && At(Premium).Rewards.size() == _targets.size() &&
         std::ranges::all_of(_targets, isTarget) && std::ranges::all_of(_extraTargets, isTarget);
}

// Extra steps need both targets and rewards. With three rewards there are 3 steps, or 10 if the
// last reward repeats.
int RivetPassData::ExtraStepCount() const {
  constexpr int ofRepeated = 10;
  if (_extraTargets.empty() || At(Extra).Rewards.empty()) return 0;
  return _repeatsLastExtraReward ? ofRepeated : int(At(Extra).Rewards.size());
}
int RivetPassData::Target(int step) const {
  if (step < NormalStepCount()) return _targets.at(size_t(step));
  if (step >= StepCount()) return 0;
  // The last extra target serves all further steps. With 30 normal steps, extra targets 20 and 40
  // and three extra rewards, step 30 needs 20 stars, and steps 31 and 32 need 40 each.
  return _extraTargets[std::min(size_t(step - NormalStepCount()), _extraTargets.size() - 1)];
}
// On the extra path, an index behind the end gives the last reward, which is how it repeats; on
// the other paths it throws. The reference points into the current rewards, so don't keep it
// across UpdateRewards.
const ChestRewardData& RivetPassData::Reward(PassPathType path, int index) const {
  const auto& rewards = At(path).CurrentRewards;
  return rewards.at(path == Extra ? std::min(size_t(index), rewards.size() - 1) : size_t(index));
}

void RivetPassData::UpdateRewards() {
  const auto condition = ConditionalRewardHelper::GetHighestPrioritizedConditionType(_conditions);
  for (Path& path : _paths) {
    // Starts from the basic rewards each time, so that nothing remains of an earlier condition.
    path.CurrentRewards = path.Rewards;
    if (condition == RewardConditionType::NonConditional) continue;
    for (const auto& each : path.Overrides) {
      const int index = each.TargetIndex + 1;  // the server counts from 0 for the pass, but from 1 elsewhere
      // A TargetIndex of -1 thus changes the first reward. Overrides that point outside the path
      // are skipped.
      if (each.ConditionType == condition && index >= 0 && index < int(path.Rewards.size()))
        path.CurrentRewards[size_t(index)] = {each.ChestIndex, each.Rewards};
    }
  }
}

RivetPassData::Place RivetPassData::PlaceOf(int progress) const {
  // With targets 5 and 10, 17 stars lead to step 2 with 2 left over, and exactly 5 lead to step 1
  // with 0. Behind the last step the surplus stays in Stars.
  Place place{0, progress};
  while (place.Step < StepCount() && place.Stars >= Target(place.Step)) place.Stars -= Target(place.Step++);
  return place;
}
auto RivetPassData::Unclaimed(const RivetPassMetaEntity& record, int progress, bool withPremium) const
    -> std::vector<RewardPlace> {
  std::vector<RewardPlace> unclaimed;
  const auto add = [&](PassPathType path, int index) {
    if (!record.GetClaimState(path, index)) unclaimed.push_back({path, index});
  };
  // With two normal steps, three steps reached and nothing claimed, a premium player gets free 0,
  // premium 0, free 1, premium 1, extra 0. Without premium only the two free ones remain.
  for (int step = 0; step < PlaceOf(progress).Step; ++step) {
    const bool isExtra = step >= NormalStepCount();
    if (!isExtra) add(Free, step);
    if (withPremium) isExtra ? add(Extra, step - NormalStepCount()) : add(Premium, step);
  }
  return unclaimed;
}
}  // namespace game
