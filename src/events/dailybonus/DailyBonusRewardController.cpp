#include "events/dailybonus/DailyBonusRewardController.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <set>

#include "database/dao/FeatureDataDaos.h"
#include "events/dailybonus/DailyBonusStateData.h"
#include "foundation/helpers/TarvoXorShiftRandom.h"
#include "foundation/logging/LogManager.h"
#include "player/InboxService.h"
#include "player/InventoryTypeUtil.h"

namespace game {
namespace {
// Lives or free lives, but not both; a player whose inbox is full gets no more lives.
void RemoveOneKindOfLives(std::vector<DailyBonusReward>& rewards) {
  const auto find = [&](InventoryType type) {
    return std::ranges::find(rewards, type, [](const auto& reward) { return reward.RewardData.RewardType; });
  };
  const auto life = find(InventoryType::Life), unlimited = find(InventoryType::UnlimitedLife);
  if (life != rewards.end() && InboxService::Instance().GetCount() > InboxService::LifeAskLimit)
    rewards.erase(life);
  else if (unlimited != rewards.end())
    rewards.erase(unlimited);
}
// Draws no reward twice: two that are the same would look alike.
std::vector<DailyBonusReward> Draw(IRandom& random, const StoredJson& document) {
  auto rewards = document.As<DailyBonusFeatureData>().CurrentRewards();
  RemoveOneKindOfLives(rewards);
  rewards = DailyBonusRewardController::GetESSortedRewards(random, rewards);
  std::set<std::pair<InventoryType, int>> drawn;
  std::erase_if(rewards, [&](const auto& reward) {
    return !drawn.emplace(reward.RewardData.RewardType, reward.RewardData.Amount).second;
  });
  return rewards;
}
}  // namespace

std::vector<DailyBonusReward> DailyBonusRewardController::GetDailyBonusRewards(IRandom& random) {
  auto& documents = DailyBonusFeatureDao::Instance();
  auto rewards = Draw(random, documents.LocalData());
  if (size_t(std::ranges::count_if(rewards, &CanBeWon)) < DailyBonusStateData::RewardCount) {
    LogManager::LogWarning(LogTag::DailyBonus, "The rewards of the server do not fill a board: the shipped ones do.");
    rewards = Draw(random, documents.ShippedData());
  }
  return TrySelectDailyBonusRewards(std::move(rewards));
}

// Each reward gets a random key, which tends to be greater the greater its weight is. The greatest keys are drawn
// first.
std::vector<DailyBonusReward> DailyBonusRewardController::GetESSortedRewards(
    IRandom& random, const std::vector<DailyBonusReward>& rewards) {
  struct DailyBonusRewardWithESKey {
    double Key;
    DailyBonusReward Reward;
  };
  std::vector<DailyBonusRewardWithESKey> keyed;
  for (const DailyBonusReward& reward : rewards) {
    const double key = reward.Weight > 0 ? std::pow(double(random.Next(0.f, 1.f)), 1.0 / reward.Weight)
                                         : std::numeric_limits<double>::infinity();
    keyed.push_back({key, reward});
  }
  std::ranges::sort(keyed, std::ranges::greater(), &DailyBonusRewardWithESKey::Key);
  std::vector<DailyBonusReward> sorted;
  for (const auto& each : keyed) sorted.push_back(each.Reward);
  return sorted;
}

std::vector<DailyBonusReward> DailyBonusRewardController::TrySelectDailyBonusRewards(
    std::vector<DailyBonusReward> sorted) {
  const size_t count = std::min(sorted.size(), DailyBonusStateData::RewardCount);
  const auto rest = sorted.begin() + long(count);
  for (auto each = sorted.begin(); each != rest; ++each)
    if (const auto other = std::find_if(rest, sorted.end(), CanBeWon); !CanBeWon(*each) && other != sorted.end())
      std::iter_swap(each, other);
  sorted.resize(count);
  return sorted;
}
bool DailyBonusRewardController::CanBeWon(const DailyBonusReward& reward) {
  return !InventoryTypeUtil::IsPackOrWildcard(reward.RewardData.RewardType) ||
         ConditionalRewardHelper::IsConditionMet(RewardConditionType::Collection);
}
}  // namespace game
