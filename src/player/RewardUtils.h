#pragma once
#include <span>
#include <string>
#include <vector>

#include "player/RewardData.h"

namespace game {
class ServerJson;

// Reads rewards from what the server sends, writes them, and works with lists of them. Whatever is wrong in a text from
// outside is sorted out here, when it is read, so that nobody has to check again.
class RewardUtils {
 public:
  // {"reward_type": 2, "amount": 100}. A type that the game does not know, or no amount, gives a reward that
  // IsNothing().
  static RewardData DeserializeRewardData(const ServerJson& reward);
  // One for each element, in order.
  static std::vector<RewardData> DeserializeRewardsData(const ServerJson& rewards);
  // [{"target": 10, "rewards": [...]}, ...]. Steps and chests have one reward at least, if need be one that is nothing.
  static std::vector<StepRewardData> DeserializeStepRewardData(const ServerJson& steps);
  // {"chest_type": 0, "chest_rewards": [...]}
  static ChestRewardData DeserializeChestRewardData(const ServerJson& chest);

  // The form that the server sends, as text.
  static std::string ToJson(const RewardData& reward);
  static std::string ToJsonArray(std::span<const RewardData> rewards);

  // One for each type, with the sum, in the order in which the types first come. Rewards that are nothing fall out.
  static std::vector<RewardData> AggregateRewardDataList(std::span<const RewardData> rewards);
  // Coins as one big coin, for the last reward of a road. Other rewards stay as they are, with a warning.
  static RewardData TryCreateGrandCoinReward(const RewardData& reward);
  static bool DoesRewardListContainPackOrWildcard(std::span<const RewardData> rewards);
};
}  // namespace game
