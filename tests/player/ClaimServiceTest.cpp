/*
 * Runs claims against a real stored database and checks that rewards and the progress of the
 * claimer are stored together, once, and reach the right service. The first test photographs the
 * database at each log line during a claim and compares the pictures with the states before and
 * after. The others follow single rewards: to the inventory, to the taker of energy, to counters
 * that wait for an animation, and through the notes that let a server claim be granted after a
 * lost answer.
 */
#include "player/ClaimService.h"

#include <gtest/gtest.h>

#include "database/UserProperty.h"
#include "events/dailybonus/DailyBonusService.h"
#include "player/DelayedRewardService.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/LevelWonClaimSortService.h"
#include "player/LifeService.h"
#include "player/ServerClaim.h"
#include "player/UserService.h"
#include "tests/support/ServiceWorld.h"

namespace game {
using enum InventoryType;

namespace {
constexpr UserProperty<int> ClaimedStep{"test_claimed_step"};
// One amount, one booster and one stretch of time in seconds, so that a claim has several separate
// writes between which it could be cut off.
const std::vector<RewardData> Chest = {{Coin, 50}, {MagnetBooster, 2}, {UnlimitedLife, 1800}};
// Stands for the progress of whoever claims. It is stored like the rewards, so a picture with the
// step but without the coins, or the other way round, differs from both permitted states.
void MarkStep() {
  ClaimedStep.Set(ClaimedStep() + 1);
}
int Owned(InventoryType type) {
  return InventoryService::Instance().GetItemAmount(type);
}

// What a game that is killed at this moment finds when it starts again.
std::string WhatIsStored(const std::filesystem::path& folder) {
  // The copy of the previous call has to go first: copying onto an existing file fails, and an old
  // log beside a newer database would give a false picture.
  const auto killed = folder / "killed";
  std::filesystem::remove_all(killed);
  std::filesystem::create_directory(killed);
  // SQLite may keep committed changes in the -wal file for a while, so the main file alone could
  // lack them. What is not yet committed is not visible when the copy is opened, just as after a
  // kill.
  for (const char* file : {"ud.lvl0", "ud.lvl0-wal"})
    if (std::filesystem::exists(folder / file)) std::filesystem::copy(folder / file, killed / file);
  DatabaseService database(killed / "ud.lvl0");
  std::string all;
  std::vector<std::string> tables;
  // Sorting by name puts the checksums in a fixed order, so two texts are equal when the tables
  // are.
  database.ExecuteQuery("SELECT name FROM sqlite_master WHERE type='table' ORDER BY name", {},
                        [&](SqlValues& row) { tables.push_back(SqlText(row[0])); });
  for (const std::string& table : tables) all += database.GetTableChecksum(table);
  return all;
}

// With one life there is room for the two that are claimed later, and one of the three stays in
// the inbox. The claim thus has to change the inventory and the inbox together.
void FillInbox(ServiceWorld&) {
  InventoryService::Instance().SetItemAmount(InventoryType::Life, 1);
  InboxService::Instance().AddInboxLife(3, InboxSourceType::TeamHelp, "a friend", 5);
}
// Four lives and a bonus of three make seven, but five is the limit: one goes to the inventory and
// two to the inbox, all within one claim.
void OpenDailyBonus(ServiceWorld&) {
  InventoryService::Instance().SetItemAmount(InventoryType::Life, 4);
  InboxService::Instance().AddInboxLife(1, InboxSourceType::TeamHelp, "a friend", 5);
  DailyBonusService::Instance().InformDailyBonusAvailability(true);
  DailyBonusService::Instance().OpenBoard(false);
}
// Registering grants nothing yet. The chest is claimed when the won level is reported, so it falls
// within the part that is watched.
void RegisterLevelReward(ServiceWorld&) {
  LevelWonClaimSortService::Instance().Initialize();
  LevelWonClaimSortService::Instance().RegisterClaimOperation(
      LevelWonClaimSortOrder::Marathon, [] { ClaimService::Instance().ClaimRewards(Chest, MarkStep); });
}

// Each case gets its own world. Prepare runs before the first picture and may store what it likes;
// Claim is the part that must be stored as a whole or not at all.
TEST(ClaimServiceTest, AKillBetweenAnyTwoStepsNeitherLosesNorDoublesAReward) {
  const struct {
    const char* Name;
    std::function<void(ServiceWorld&)> Prepare, Claim;
  } claims[] = {
      {"a step of an event", [](auto&) {}, [](auto&) { ClaimService::Instance().ClaimRewards(Chest, MarkStep); }},
      {"a claim that the server confirms", [](auto&) { ServerClaim("race", 7, 2).Note(); },
       [](auto&) { ServerClaim("race", 7, 2).TryGrant(Chest, MarkStep, {}); }},
      {"a bought booster", [](auto&) {},
       [](auto&) { InventoryService::Instance().TryBuyWithCoins(MagnetBooster, 3, 90, "Test"); }},
      {"lives from the inbox", FillInbox, [](auto&) { InboxService::Instance().UseInboxLives(2); }},
      {"a daily bonus, of which the inbox takes what is too much", OpenDailyBonus,
       [](auto&) { DailyBonusService::Instance().ClaimDailyBonus({InventoryType::Life, 3}); }},
      {"a life after half an hour", [](auto&) { LifeService::Instance().TryUseLife(); },
       [](ServiceWorld& world) { world.Pass(LifeService::RefillTimeInSeconds); }},
      {"what a won level brings", RegisterLevelReward, [](auto&) { UserService::Instance().OnLevelWon(3, 1); }},
  };
  for (const auto& [name, prepare, claim] : claims) {
    SCOPED_TRACE(name);
    ServiceWorld world;
    LifeService::Instance().Initialize();
    ClaimedStep.Set(0);
    prepare(world);
    const std::string before = WhatIsStored(world.Folder());
    std::set<std::string> seen;
    // Taking a picture opens a database and may itself write log lines. Without this flag the
    // listener would then call itself without end.
    bool isLooking = false;
    auto kills = Log::Listen([&](LogKind, std::string_view) {  // each step writes a line
      if (std::exchange(isLooking, true)) return;
      seen.insert(WhatIsStored(world.Folder()));
      isLooking = false;
    });
    claim(world);
    // Listening ends here, so that the final picture below is not taken from within the listener
    // as well.
    kills.reset();
    const std::string after = WhatIsStored(world.Folder());
    // A claim that stores nothing, or writes no log line, would pass the loop below without having
    // been tested. These two checks rule that out.
    EXPECT_NE(before, after);
    EXPECT_FALSE(seen.empty());
    for (const std::string& state : seen) EXPECT_TRUE(state == before || state == after) << "half of it was stored";
  }
}

// Of three lives one fits above the four. The coins are 10 + 0 + 500, as GrandCoin is paid out in
// coins. DoubleKey is left to the caller's action, while the empty coin reward is not handed to
// it. Five rewards still mean one step.
TEST(ClaimServiceTest, GrantsEachKindOfRewardAndPassesOverWhatIsNone) {
  ServiceWorld world;
  auto& inventory = InventoryService::Instance();
  inventory.SetItemAmount(InventoryType::Life, 4);
  inventory.SetItemAmount(Coin, 10);
  std::vector<RewardData> left;
  ClaimService::Instance().ClaimRewards(
      std::vector<RewardData>{{InventoryType::Life, 3}, {Coin, 0}, {GrandCoin, 500}, {DoubleKey, 600}, {NoAds, 1}},
      MarkStep, {.PlaceHolderInventoryClaimAction = [&](const RewardData& reward) { left.push_back(reward); }});
  EXPECT_EQ(Owned(InventoryType::Life), 5);
  EXPECT_EQ(Owned(Coin), 510);
  EXPECT_EQ(left, (std::vector<RewardData>{{DoubleKey, 600}}));
  EXPECT_TRUE(InventoryUserTypeHelper::Instance().IsNoAdsPurchased());
  EXPECT_EQ(ClaimedStep(), 1);
}

TEST(ClaimServiceTest, MergeEnergyGoesToItsEventWithItsSource) {
  ServiceWorld world;
  std::vector<EnergyClaimSource> sources;
  int energy = 0;
  ClaimService::Instance().SetEnergyTaker(
      {&world.Root(), [&](int amount, EnergyClaimSource source, const ClaimReason&) {
    energy += amount;
    sources.push_back(source);
  }});
  // The reason decides the source: both rewarded item reasons give RewardedItem, the support gift
  // gives Total, and other reasons, or none, give Event. The energy is 4 * 10 + 2 = 42.
  for (const char* reason : {"MergeEventRewardedItem", "MergeEventRewardedItemForce", "SupportGiftClaim", "Race"})
    ClaimService::Instance().ClaimReward({MergeEnergy, 10}, MarkStep, {.Reason = ClaimReason{reason}});
  ClaimService::Instance().ClaimReward({MergeEnergy, 2}, MarkStep);
  using enum EnergyClaimSource;
  EXPECT_EQ(energy, 42);
  EXPECT_EQ(sources, (std::vector{RewardedItem, RewardedItem, Total, Event, Event}));
}

TEST(ClaimServiceTest, CountersWaitForWhatTheyHaveGainedAndNotForMore) {
  ServiceWorld world;
  auto& inventory = InventoryService::Instance();
  auto& delayed = DelayedRewardService::Instance();
  inventory.SetItemAmount(InventoryType::Life, 4);
  ClaimService::Instance().ClaimRewards(
      std::vector<RewardData>{{InventoryType::Life, 3}, {Coin, 50}, {UnlimitedLife, 1800}}, MarkStep,
      {.IsSeenArriving = true});
  // Held back is what was really gained, not what was offered: of three lives one fitted. A
  // counter that subtracted all three would show too few.
  EXPECT_EQ(delayed.GetDelayedRewardAmount(InventoryType::Life), 1);
  EXPECT_EQ(delayed.GetDelayedRewardAmount(UnlimitedLife), 1800);
  {
    // The coins stay held back as long as the flight object lives, hence the inner scope. At its
    // end 50 are released and not 70, so the rest is 0 and not -20.
    const auto flight = delayed.TakeOver(Coin, 70);  // more than was held back
    EXPECT_EQ(delayed.GetDelayedRewardAmount(Coin), 50);
  }
  EXPECT_EQ(delayed.GetDelayedRewardAmount(Coin), 0);
}

// A claim has to be noted before it can be granted, and the note counts for exactly these numbers:
// the note for 2 does not help 1. Once granted, a claim stays paid, even when it is noted again.
TEST(ClaimServiceTest, AClaimWhoseAnswerWasLostIsGrantedOnce) {
  ServiceWorld world;
  const int coins = Owned(Coin);
  const ServerClaim claim("race", 7, 2);
  EXPECT_FALSE(claim.TryGrant(Chest, MarkStep, {})) << "another device has claimed it";
  claim.Note();
  EXPECT_FALSE(ServerClaim("race", 7, 1).TryGrant(Chest, MarkStep, {}));
  EXPECT_TRUE(claim.TryGrant(Chest, MarkStep, {}));
  EXPECT_FALSE(claim.TryGrant(Chest, MarkStep, {}));
  EXPECT_EQ(Owned(Coin), coins + 50);
  EXPECT_EQ(ClaimedStep(), 1);
  claim.Note();
  EXPECT_FALSE(claim.TryGrant(Chest, MarkStep, {})) << "the server has forgotten that it was paid";
  const ServerClaim next("race", 7, 3);
  next.Note();
  next.Forget();
  EXPECT_FALSE(next.TryGrant(Chest, MarkStep, {})) << "the server has refused";
  const ServerClaim lost("race", 7, 4);
  // The first attempt may have been granted although its answer was lost, the second surely was
  // not. The second must not wipe out the note of the first, or the reward could never be paid.
  for (const bool mayBeGranted : {true, false}) {  // he tries again without a network
    lost.Ask();
    lost.OnEnded(mayBeGranted);
  }
  EXPECT_TRUE(lost.IsNoted());
}

TEST(ClaimServiceTest, TheCrateOpensItsPacksBeforeTheKeyChallenge) {
  ServiceWorld world;
  auto& claims = LevelWonClaimSortService::Instance();
  std::string order;
  // Registered in the opposite order on purpose: the sort order decides, not the time of
  // registration. The second win adds nothing, because an operation runs once and is then gone.
  claims.RegisterClaimOperation(LevelWonClaimSortOrder::Marathon, [&] { order += "marathon "; });
  claims.RegisterClaimOperation(LevelWonClaimSortOrder::HomeCrate, [&] { order += "crate "; });
  claims.OnLevelWon(3);
  claims.OnLevelWon(3);
  EXPECT_EQ(order, "crate marathon ");
}
}  // namespace
}  // namespace game
