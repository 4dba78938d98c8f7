/*
 * Turns the server's JSON for a merge event into tables of trees, generators and rewards, and
 * answers the game's questions from them. The constructor accepts malformed data and only notes
 * bad trees in a flag, so IsUsable has to be asked before the event is played. UpdateRewards
 * selects which reward tables are in force, and the reward getters read that selection. Items are
 * found by splitting their id into tree and level.
 */
#include "modes/merge/MergeEventData.h"

#include <AudioTags.h>

#include <algorithm>
#include <numeric>

#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "modes/merge/board/MergeBoard.h"
#include "player/RewardUtils.h"

namespace game {
namespace {
// 2031 is item 203 in a half-open box. A last digit above 2 gives a value outside the enum, which
// IsBoxStage catches later.
MergeEventData::Newcomer ReadNewcomer(int code) {
  return {code / 10, BoxStage(code % 10)};
}
bool IsBoxStage(BoxStage box) {
  return box >= BoxStage::Open && box <= BoxStage::Closed;
}
bool IsOneEnergy(const std::vector<RewardData>& rewards) {
  return rewards.size() == 1 && !rewards[0].IsNothing() && rewards[0].RewardType == InventoryType::MergeEnergy;
}
// False for an empty list too, because all_of holds for it.
bool PaysSomething(const std::vector<RewardData>& rewards) {
  return !std::ranges::all_of(rewards, &RewardData::IsNothing);
}
// Null for an index outside the table, such as the -1 that comes from level 0. The pointer leads
// into the current rewards, so use it before the next UpdateRewards.
const std::vector<RewardData>* At(const ConditionalEventRewardData& rewards, int index) {
  const auto& table = rewards.CurrentRewards();
  return index >= 0 && size_t(index) < table.size() ? &table[size_t(index)] : nullptr;
}
}  // namespace

// Side trees, and trees that the event does not have, count as Main.
MergeItemType MergeEventUtils::GetMergeItemType(TreeType type) {
  return type == TreeType::MultipleReward ? MergeItemType::Chest
         : type == TreeType::Reward       ? MergeItemType::Energy
                                          : MergeItemType::Main;
}
AudioTag MergeEventUtils::GetMergeAudioTag(int level) {
  static constexpr int first = int(AudioTag::Merge_Event_Merge_1), last = int(AudioTag::Merge_Event_Merge_8);
  // A merge makes at least level 2, which therefore gets the first sound. Levels beyond the last
  // sound repeat it.
  return AudioTag(std::clamp(first + level - 2, first, last));
}

MergeEventData::MergeEventData(const std::string& json) {
  const auto event = ServerJson::Parse(json), variant = event["variant_data"];
  const auto overrides = [&variant](const char* key) {
    return ConditionalRewardHelper::DeserializeConditionalRewardDataList(variant[key]);
  };
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(variant);
  _setupType = variant["setup_type"].Text();
  // Without an unlock level this is -1, and IsUsable refuses the event.
  _unlockLevel = variant["unlock_level"].Integer(-1);
  _initialEnergy = std::clamp(variant["initial_energy"].Integer(1), 0, MaxEnergy);
  _tutorialEnergy = std::clamp(variant["tutorial_initial_energy"].Integer(2), 0, MaxEnergy);
  _initialBoard = variant["initial_board_data"].ToJson();

  ReadTree(variant["main_tree"], TreeType::Main);
  for (const ServerJson& tree : variant["side_tree"].Elements()) ReadTree(tree, TreeType::Side);
  for (const ServerJson& tree : variant["rewarded_item_trees"].Elements())
    ReadTree(tree, TreeType(tree["tree_type"].Integer()));
  for (const ServerJson& generator : variant["generators"].Elements()) ReadGenerator(generator);

  ConditionalEventRewardData::Table steps;
  for (const ServerJson& step : variant["marathon_rewards"].Elements())
    steps.push_back(RewardUtils::DeserializeRewardsData(step));
  _stepRewards = {std::move(steps), overrides("conditional_rewards")};
  // The grand prize is a table with a single row, so an override of any of its rewards replaces that row.
  auto grandPrize = RewardUtils::DeserializeRewardsData(variant["grand_prize_rewards"]);
  auto otherPrizes = overrides("grand_prize_conditional_rewards");
  // With three prizes, a target of 2 becomes row 0 and a target of 5 becomes -1, outside the
  // table. This must happen before grandPrize is moved away, as its size is needed.
  for (auto& each : otherPrizes)
    each.TargetIndex = std::cmp_less(each.TargetIndex, grandPrize.size()) ? std::min(each.TargetIndex, 0) : -1;
  _grandPrize = {{std::move(grandPrize)}, std::move(otherPrizes)};
  _priorities =
      ConditionalRewardHelper::DeserializeConditionalRewardPriorityList(variant["conditional_reward_priorities"]);
  for (const ServerJson& each : event["energy_conversions"].Elements()) {
    const auto rewards = RewardUtils::DeserializeRewardsData(each["rewards"]);
    _conversions.push_back({each["threshold"].Integer(), rewards.empty() ? RewardData() : rewards.front()});
  }
  // Comes last, because it works on the trees, step rewards, grand prize and priorities read
  // above.
  UpdateRewards();
}

void MergeEventData::ReadTree(const ServerJson& json, TreeType type) {
  constexpr int mostTrees = 1'000'000;  // so that the ids of their items fit into an int
  const int id = std::clamp(json["tree_id"].Integer(), 0, mostTrees);
  const bool isRewarded = type == TreeType::Reward || type == TreeType::MultipleReward;
  Tree tree{.Type = type};
  ConditionalEventRewardData::Table rewards;
  for (const ServerJson& item : json["items"].Elements()) {
    const int itemId = item["item_id"].Integer();
    // The items must be listed without gaps from level 1 up: tree 2 has 201, 202, 203. The reward
    // rows rely on this, since RewardsOf finds a row by level. One wrong id leaves the flag false
    // for good.
    _areTreesWellFormed &= itemId == MergeEventUtils::GetItemId(id, ++tree.Length);
    if (isRewarded)
      rewards.push_back(RewardUtils::DeserializeRewardsData(item["rewards"]));
    else
      for (const ServerJson& code : item["scatters"].Elements())
        _thrown[itemId].push_back(ReadNewcomer(code.Integer()));
  }
  auto overrides = ConditionalRewardHelper::DeserializeConditionalRewardDataList(json["conditional_rewards"]);
  // An energy item must pay exactly one reward, and that in energy. A standard reward that breaks
  // this spoils the event, while a bad override is merely dropped.
  if (type == TreeType::Reward) {
    _areTreesWellFormed &= std::ranges::all_of(rewards, IsOneEnergy);
    std::erase_if(overrides, [](const auto& each) { return !IsOneEnergy(each.Rewards); });
  } else if (isRewarded) {
    _areTreesWellFormed &= std::ranges::all_of(rewards, PaysSomething);
  }
  tree.Rewards = {std::move(rewards), std::move(overrides)};
  // A level has only two digits in an item's id, hence fewer than 100 items. The emplace comes
  // last, so a tree of bad type or length is not stored, and it fails if the tree id is already
  // taken.
  _areTreesWellFormed &= type > TreeType::Unknown && type <= TreeType::MultipleReward && tree.Length > 0 &&
                         tree.Length < 100 && _trees.emplace(id, std::move(tree)).second;
}
// A generator id that occurs twice adds its tables to the same list, which must still be in order
// as a whole.
void MergeEventData::ReadGenerator(const ServerJson& json) {
  auto& tables = _generators[json["generator_id"].Integer()];
  for (const ServerJson& each : json["thresholds"].Elements()) {
    Table& table = tables.emplace_back(Table{each["threshold"].Integer()});
    for (const ServerJson& item : each["items"].Elements())
      table.Chances.push_back({ReadNewcomer(item["item_id"].Integer()), item["weight"].Integer()});
  }
}

// Refuses the whole event if the player could get stuck on its board, or would be paid for items that he has not made.
bool MergeEventData::IsUsable() const {
  const auto isThere = [this](const Newcomer& item) { return IsItem(item.ItemId) && IsBoxStage(item.Box); };
  const auto isSound = [&](const std::pair<const int, std::vector<Newcomer>>& thrown) {
    return IsItem(thrown.first) && std::ranges::all_of(thrown.second, isThere);
  };
  // A main item may lie on the first board only in a box. In the open it would count as reached
  // without a merge.
  const auto canBegin = [&](const MergeBoard::Item& item) {
    return isThere({item.Id, item.Box}) &&
           (item.Box != BoxStage::Open || MergeEventUtils::GetTreeId(item.Id) != MainTreeId);
  };
  const auto board = MergeBoard::ReadCells(_initialBoard);
  // The board is tested before it is dereferenced, as its text may be unreadable. There must be
  // exactly one row of rewards for each step.
  return _areTreesWellFormed && GetTreeType(MainTreeId) == TreeType::Main && StepCount() > 1 && _unlockLevel >= 0 &&
         std::cmp_equal(_stepRewards.CurrentRewards().size(), StepCount()) && std::ranges::all_of(_thrown, isSound) &&
         AreGeneratorsUsable() && board &&
         std::ranges::all_of(*board, [&](const auto& item) { return !item || canBegin(*item); });
}
bool MergeEventData::AreGeneratorsUsable() const {
  // With fewer than 100 chances of at most 1,000,000 each, the sum of weights stays below 100
  // million and fits into an int. One positive weight is required so that Generate never draws
  // from a sum of 0.
  const auto isChance = [this](const Chance& chance) {
    return chance.Weight >= 0 && chance.Weight <= MaxWeight && IsItem(chance.Item.ItemId) &&
           IsBoxStage(chance.Item.Box);
  };
  const auto isTable = [&](const Table& table) {
    return !table.Chances.empty() && table.Chances.size() < 100 && std::ranges::all_of(table.Chances, isChance) &&
           std::ranges::any_of(table.Chances, [](const Chance& chance) { return chance.Weight > 0; });
  };
  const auto isGenerator = [&](const std::pair<const int, std::vector<Table>>& generator) {
    // With less_equal, equal neighbours count as unsorted too, so the thresholds must strictly
    // rise.
    return std::ranges::is_sorted(generator.second, std::less_equal(), &Table::Threshold) &&
           std::ranges::all_of(generator.second, isTable);
  };
  const auto main = _generators.find(MainGeneratorId);
  // The last table must reach the stage before the final one: with 10 steps, its threshold is at
  // least 9. Generate then finds a table for each stage until the event is completed.
  return main != _generators.end() && !main->second.empty() && main->second.back().Threshold >= StepCount() - 1 &&
         std::ranges::all_of(_generators, isGenerator);
}
void MergeEventData::UpdateRewards() {
  const auto condition = ConditionalRewardHelper::GetHighestPrioritizedConditionType(_priorities);
  _stepRewards.UpdateRewardData(condition);
  _grandPrize.UpdateRewardData(condition);
  for (auto& [id, tree] : _trees) tree.Rewards.UpdateRewardData(condition);
}

TreeType MergeEventData::GetTreeType(int treeId) const {
  const auto tree = _trees.find(treeId);
  return tree == _trees.end() ? TreeType::Unknown : tree->second.Type;
}
MergeItemType MergeEventData::ItemTypeOf(int itemId) const {
  return MergeEventUtils::GetMergeItemType(GetTreeType(MergeEventUtils::GetTreeId(itemId)));
}
int MergeEventData::TreeLength(int treeId) const {
  const auto tree = _trees.find(treeId);
  return tree == _trees.end() ? 0 : tree->second.Length;
}
// Level 0 is no item, so 200 is refused even if tree 2 exists.
bool MergeEventData::IsItem(int itemId) const {
  const int level = MergeEventUtils::GetItemLevel(itemId);
  return level > 0 && level <= TreeLength(MergeEventUtils::GetTreeId(itemId));
}
// Also true for an unknown tree, whose length is 0, so its items count as not mergeable.
bool MergeEventData::IsTop(int itemId) const {
  return MergeEventUtils::GetItemLevel(itemId) >= TreeLength(MergeEventUtils::GetTreeId(itemId));
}
// The empty list is static, so that a reference can be returned for items that throw nothing.
const std::vector<MergeEventData::Newcomer>& MergeEventData::ThrownBy(int itemId) const {
  static const std::vector<Newcomer> none;
  const auto thrown = _thrown.find(itemId);
  return thrown == _thrown.end() ? none : thrown->second;
}

MergeEventData::Newcomer MergeEventData::Generate(int generatorId, int stage,
                                                  const std::function<int(int)>& random) const {
  const auto generator = _generators.find(generatorId);
  if (generator != _generators.end()) {
    // Takes the first table whose threshold is not below the stage: with thresholds 3, 6 and 9,
    // stage 4 uses the table for 6. Past 9 there is none, and the fallback is thrown.
    const auto table =
        std::ranges::find_if(generator->second, [stage](const Table& each) { return each.Threshold >= stage; });
    if (table != generator->second.end()) {
      const auto sum = [](int total, const Chance& chance) { return total + chance.Weight; };
      // Each chance takes up as many draws as its weight. With weights 5, 3 and 2, a draw of 6
      // becomes 1 and then -2, which picks the second. A weight of 0 is never picked.
      int draw = random(std::accumulate(table->Chances.begin(), table->Chances.end(), 0, sum));
      for (const Chance& chance : table->Chances)
        if ((draw -= chance.Weight) < 0) return chance.Item;
    }
  }
  LogManager::LogWarning(LogTag::Merge,
                         "No generator item data found for current stage. Returning fallback generated data.");
  return {FallbackItem};
}

// Level 1 is paid from row 0.
std::vector<RewardData> MergeEventData::StepRewards(int level) const {
  const auto* rewards = At(_stepRewards, level - 1);
  return rewards ? *rewards : std::vector<RewardData>();
}
// Needs no check for null: the constructor makes this table with one row, even if that row holds
// no rewards.
std::vector<RewardData> MergeEventData::GrandPrize() const {
  return *At(_grandPrize, 0);
}
// Main and side trees are read without reward rows, so their items give an empty list.
std::vector<RewardData> MergeEventData::RewardsOf(int itemId) const {
  const auto tree = _trees.find(MergeEventUtils::GetTreeId(itemId));
  const auto* rewards =
      tree == _trees.end() ? nullptr : At(tree->second.Rewards, MergeEventUtils::GetItemLevel(itemId) - 1);
  return rewards ? *rewards : std::vector<RewardData>();
}
RewardData MergeEventData::ConvertedEnergy(int energy) const {
  // Searches from the end, so the thresholds are expected in rising order. With 0, 10 and 50, an
  // energy of 50 gets the reward for 10, because the threshold itself must be exceeded.
  const auto found = std::find_if(_conversions.rbegin(), _conversions.rend(),
                                  [energy](const Conversion& each) { return each.Threshold < energy; });
  // The test for positive energy keeps a negative threshold from paying for nothing.
  return energy > 0 && found != _conversions.rend() ? found->Reward : RewardData();
}
}  // namespace game
