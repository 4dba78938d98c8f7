/*
 * Holds a table of gifts and easier levels by length of absence, either the built-in one or the
 * server's. A caller first looks up the entry for the time away, then passes it back to have the
 * next levels made easier. The lookup takes the first entry that fits, so the table must run from
 * the longest absence to the shortest.
 */
#include "abtest/services/WelcomeBackAbService.h"

#include "abtest/services/AbData.h"
#include "levels/data/LevelModifierService.h"
#include "player/InventoryService.h"
#include "player/RewardUtils.h"

namespace game {
std::vector<WelcomeBackDatum> WelcomeBackAbService::Default() {
  using enum InventoryType;
  const LevelEase sixLevels{.DecreaseItemRatio = {0.37f, 0.22f, 0.22f, 0.22f, 0.22f, 0.37f}};
  const auto gifts = [](int coins, int seconds, int boosters) {
    return std::vector<game::RewardData>{{Coin, coins},
                                         {UnlimitedLife, seconds},
                                         {UnlimitedLightningBooster, seconds},
                                         {UnlimitedTimeBooster, seconds},
                                         {UndoBooster, boosters},
                                         {ShuffleBooster, boosters},
                                         {MagnetBooster, boosters},
                                         {FreezeBooster, boosters}};
  };
  // The hours stand for 60, 28, 14, 7, 3 and 1 days. Only the three longest absences bring gifts,
  // with unlimited items for 3, 2 or 1 hours.
  return {{1440, sixLevels, gifts(300, 10800, 3)}, {672, sixLevels, gifts(200, 7200, 2)},
          {336, sixLevels, gifts(100, 3600, 1)},   {168, sixLevels},
          {72, {.DecreaseItemRatio = {0.37f}}},    {24, {.DecreaseItemRatio = {0.12f}}}};
}

void WelcomeBackAbService::Initialize(const std::string& data) {
  // Control keeps the table as it is, while the texts below empty it, so that nobody gets
  // anything.
  if (data == "control") return;
  if (IsOneOf(data, {"", "not-available", "off"})) return _data.clear();
  Reset();
  std::vector<WelcomeBackDatum> read;
  for (const ServerJson& datum : ParseAbData(data)["data"].Elements())
    read.push_back({datum["min_duration_in_hours"].Integer(), LevelEase::FromJson(datum),
                    RewardUtils::DeserializeRewardsData(datum["rewards"]), datum["activate_super_ball"].Text() == "on",
                    datum["activate_chiefs_tool"].Text() == "on"});
  // The server may send the entries in any order, but the lookup needs the longest absence first.
  std::ranges::sort(read, std::greater(), &WelcomeBackDatum::MinDurationInHours);
  _data = std::move(read);
}

// After 80 hours, or 288000 seconds, the entry for 72 hours (259200) is the first that fits. The
// pointer leads into the table, so it must not be used after the next Initialize or Reset.
const WelcomeBackDatum* WelcomeBackAbService::TryGetEligibleWelcomeBackDatum(int64_t secondsAway) const {
  const auto found = std::ranges::find_if(
      _data, [&](const auto& datum) { return datum.MinDurationInHours * int64_t(3600) <= secondsAway; });
  return found == _data.end() ? nullptr : &*found;
}
void WelcomeBackAbService::ConsumeWelcomeBackLevelModificationData(const WelcomeBackDatum& datum) const {
  datum.Ease.Consume(InventoryService::Instance().CurrentLevel(), LevelModifierReason::WelcomeBack);
}
}  // namespace game
