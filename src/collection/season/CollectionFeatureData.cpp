/*
 * Reads a season's settings from the server's JSON into stages, packs, slots, chests, crates and
 * boost policies, and answers questions about them. The constructor reads everything first and
 * then lets Check look for faults, which ends with a text in `_fault` instead of an exception. The
 * lookups for packs rely on what Check requires, so they need data without a fault. A stage leads
 * to a pack description, that to the content ids of each pack, and each id to a slot of weighted
 * cards.
 */
#include "collection/season/CollectionFeatureData.h"

#include <algorithm>

#include "foundation/data/ServerJson.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "player/InventoryTypeUtil.h"
#include "player/RewardUtils.h"

namespace game {
namespace {
// "2:500+2004:1". A piece that is no reward keeps its place, since places are sets.
std::vector<RewardData> ReadRewards(const std::string& text) {
  // Empty text gives an empty list, not a list with one empty piece, so Check can tell that the
  // rewards are absent.
  std::vector<RewardData> rewards;
  if (!text.empty())
    for (const std::string_view piece : Split(text, "+")) {
      // "2:500" is split at the colon into type 2 and amount 500. Without a colon the reward keeps
      // its default values, and numbers that cannot be read become 0.
      const size_t colon = piece.find(':');
      RewardData reward;
      if (colon != piece.npos)
        reward = {InventoryType(ParseSafe(piece.substr(0, colon), 0)), ParseSafe(piece.substr(colon + 1), 0)};
      if (!InventoryTypeUtil::IsReward(reward.RewardType)) reward.Amount = 0;
      rewards.push_back(reward);
    }
  return rewards;
}
CollectionFeatureData::Slot ReadSlot(const ServerJson& json) {
  CollectionFeatureData::Slot slot;
  // A type other than golden is read as common. Weights are held between 0 and 1,000,000, so a
  // negative one becomes 0 and does not reduce the sum of the others.
  for (const ServerJson& entry : json.Elements())
    slot.push_back(
        {.Rarity = entry["type"].Integer() == int(CardRarity::Golden) ? CardRarity::Golden : CardRarity::Common,
         .Ducks = entry["star"].Integer(),
         .Weight = std::clamp(entry["weight"].Integer(), 0, 1'000'000)});
  return slot;
}
}  // namespace

CollectionFeatureData::CollectionFeatureData(const std::string& text) {
  const auto json = ServerJson::Parse(text);
  _variant = FeatureVariantData::CreateFeatureVariantDataFromJson(json);
  _dailyCardSendLimit = std::max(json["dailyCardSendLimit"].Integer(), 0);
  // A level of 0, which is also what an absent entry is taken for, leaves the default in place.
  if (const int level = json["start_level"].Integer()) _startLevel = level;

  for (const ServerJson& chest : json["duckChestRewards"].Elements())
    _duckChests.push_back({chest["duckCount"].Integer(), RewardUtils::DeserializeRewardsData(chest["rewards"])});
  _crates = {RewardUtils::DeserializeRewardsData(json["hardRewards"]),
             RewardUtils::DeserializeRewardsData(json["superHardRewards"]),
             RewardUtils::DeserializeRewardsData(json["ultraHardRewards"])};
  for (const ServerJson& policy : json["boostPolicy"].Elements())
    _boostPolicies.emplace_back(policy["pityPackCount"].Integer(), policy["boostRatio"].Integer());
  for (const ServerJson& stage : json["stages"].Elements())
    _stages.push_back({.PackDescriptionId = stage["packDescriptionId"].Integer(),
                       .StepRewardData = ReadRewards(stage["stageRewards"].Text()),
                       .RawStepRewardData = stage["stageRewards"].Text(),
                       .SetRewardData = ReadRewards(stage["setRewards"].Text())});
  // If several have the same id, the first counts.
  for (const ServerJson& description : json["packDescriptions"].Elements()) {
    std::map<int, std::vector<int>> packs;
    for (const ServerJson& pack : description["rewards"].Elements()) {
      std::vector<int> contents;
      for (const ServerJson& id : pack["contentIds"].Elements()) contents.push_back(id.Integer());
      // If a pack type occurs twice in one description, try_emplace keeps the first here as well.
      packs.try_emplace(pack["type"].Integer(), std::move(contents));
    }
    _packs.try_emplace(description["id"].Integer(), std::move(packs));
  }
  for (const ServerJson& content : json["contents"].Elements())
    _contents.try_emplace(content["id"].Integer(), ReadSlot(content["content"]));
  Check();
}

// Stops at the first fault, so `_fault` names just one.
void CollectionFeatureData::Check() {
  const auto fail = [&](std::string fault) { _fault = std::move(fault); };
  if (_stages.size() != StageCount) return fail("it has no two stages");
  if (_duckChests.size() != 3) return fail("it has no three duck chests");
  for (const Stage& stage : _stages) {
    if (stage.SetRewardData.size() != SetId::Count) return fail("a set has no reward");
    // An unknown description id makes operator[] add an empty entry, which the next line reports
    // as a fault.
    const auto& packs = _packs[stage.PackDescriptionId];
    if (packs.empty()) return fail("a stage has no packs");
    for (const auto& [type, contents] : packs) {
      // Allows packs of 2, 3, 4 or 6 cards.
      if (const size_t cards = contents.size(); cards < 2 || cards > 6 || cards == 5)
        return fail(fmt::format("pack {} has {} cards", type, cards));
      for (const int id : contents) {
        const auto weights = _contents.find(id);
        // all_of is also true for an empty slot, so a slot without cards is a fault just like one
        // whose weights are all 0.
        if (weights == _contents.end() ||
            std::ranges::all_of(weights->second, [](const CardRandomnessEntry& entry) { return entry.Weight < 1; }))
          return fail(fmt::format("nothing lies in pack {}", type));
      }
    }
  }
}

const std::vector<int>& CollectionFeatureData::ContentsOf(InventoryType pack, int stage) const {
  if (pack == InventoryType::TutorialPack) pack = InventoryType::Pack4;
  const auto& packs = _packs.at(StageAt(stage).PackDescriptionId);
  // Takes the pack itself or else the next lower type. With packs 10, 20 and 30, type 25 gets the
  // contents of 20 and type 40 those of 30; type 5 lies below them all and gets those of 10.
  const auto next = packs.upper_bound(int(pack));
  return next == packs.begin() ? next->second : std::prev(next)->second;
}
// One slot for each content id, in order; an id listed twice gives two slots.
std::vector<CollectionFeatureData::Slot> CollectionFeatureData::SlotsOf(InventoryType pack, int stage) const {
  std::vector<Slot> slots;
  for (const int id : ContentsOf(pack, stage)) slots.push_back(_contents.at(id));
  return slots;
}
// Only an exact count matches. With policies 3:20 and 5:50, a count of 5 gives 50 and a count of 4
// gives 0.
int CollectionFeatureData::BoostRatio(int pityPackCount) const {
  const auto found = std::ranges::find(_boostPolicies, pityPackCount, &std::pair<int, int>::first);
  return found == _boostPolicies.end() ? 0 : found->second;
}
// Difficulties 1 to 3 stand for hard, super hard and ultra hard. Only the first reward of the
// crate is returned; other difficulties and empty crates give a default reward.
RewardData CollectionFeatureData::CrateReward(int difficulty) const {
  if (difficulty < 1 || difficulty > int(_crates.size())) return {};
  const auto& rewards = _crates[size_t(difficulty - 1)];
  return rewards.empty() ? RewardData() : rewards.front();
}
}  // namespace game
