// What single tables do beside keeping their rows.
#include <TeamChest/teamChestInfoMeta.pb.h>
#include <gmock/gmock.h>
#include <inventoryMetaData.pb.h>
#include <seasonalLeaderboardData.pb.h>
#include <updateVersions.pb.h>

#include "tests/database/AllTables.h"
#include "tests/support/GameWorld.h"
#include "tests/support/Kills.h"

using namespace game;
using enum ServiceScopeType;
using testing::ElementsAre;

namespace {
struct DaosTest : testing::Test {
  static constexpr int64_t Now = 10'000;  // server time in seconds

  DaosTest() {
    World.Root().Add<TimeService>();
    SetTime(Now);
  }
  void SetTime(int64_t second) {
    Clock::Instance().SetUtc(TimeUtils::FromUnixTimeInSeconds(second));
    World.Frame();
  }
  // Forgets what is in memory, as a restart does.
  template <class Dao>
  Dao& Reopened() {
    World.Scopes.GetServiceScope(UserDataScope)->DeregisterService<Dao>();
    return Dao::Instance();
  }
  template <class Rows>
  static std::vector<int64_t> Ids(const Rows& rows) {
    std::vector<int64_t> ids;
    for (const auto& row : rows) ids.push_back(row->Id);
    return ids;
  }

  GameWorld World{{ApplicationScope, GeneralDataScope, UserDataScope}};
};
}  // namespace

TEST_F(DaosTest, TheServersInventoryTakesThePlaceOfOurs) {
  auto& inventory = InventoryDao::Instance();
  EXPECT_TRUE(inventory.AreThereAnyOutOfSyncItems());
  inventory.SetItemAmount(InventoryType::UnlimitedLife, Now + 50, false);
  pb::InventoryMetaData server;
  server.set_coins(7);
  server.set_level(12);
  server.set_booster4(2);
  server.set_unlimitedprelevel1(60);
  inventory.UpdateInventory(server, inventory.GetAllAmounts());
  auto& read = Reopened<InventoryDao>();
  EXPECT_EQ(read.GetInventoryAmount(InventoryType::Coin), 7);
  EXPECT_EQ(read.GetInventoryAmount(InventoryType::FreezeBooster), 2);
  EXPECT_EQ(read.GetInventoryAmount(InventoryType::UnlimitedTimeBooster), Now + 60);
  EXPECT_EQ(read.GetInventoryAmount(InventoryType::UnlimitedLife), Now + 50) << "what it does not name goes on";
}

TEST_F(DaosTest, GrantsOfTheServerStayWithinTheirBounds) {
  auto& inventory = InventoryDao::Instance();
  const auto grant = [&](auto set, int amount) {
    pb::InventoryMetaData delta;
    (delta.*set)(amount);
    return inventory.TryUpdateWithDeltaInventory(delta);
  };
  const auto amount = [&](InventoryType type) { return inventory.GetInventoryLongAmount(type); };
  EXPECT_FALSE(grant(&pb::InventoryMetaData::set_coins, 0));
  inventory.SetItemAmount(InventoryType::Life, 3, false);
  EXPECT_TRUE(grant(&pb::InventoryMetaData::set_life, 10));
  EXPECT_EQ(amount(InventoryType::Life), 5);
  grant(&pb::InventoryMetaData::set_life, -10);
  EXPECT_EQ(amount(InventoryType::Life), 0);
  inventory.SetItemAmount(InventoryType::Coin, INT_MAX, false);
  grant(&pb::InventoryMetaData::set_coins, 100);
  EXPECT_EQ(amount(InventoryType::Coin), int64_t(INT_MAX) + 100);
  EXPECT_EQ(inventory.GetInventoryAmount(InventoryType::Coin), INT_MAX);
  grant(&pb::InventoryMetaData::set_level, 57);
  EXPECT_EQ(amount(InventoryType::Level), 57) << "a level is no difference";

  struct Case {
    int64_t End;
    int Change;
    int64_t Expected;
  };
  for (const auto& [end, change, expected] :
       {Case{Now - 100, 3600, Now + 3600}, {Now + 100, 3600, Now + 3700}, {Now + 100, -7200, 0}}) {
    inventory.SetItemAmount(InventoryType::UnlimitedLife, end, false);
    grant(&pb::InventoryMetaData::set_unlimitedlife, change);
    EXPECT_EQ(amount(InventoryType::UnlimitedLife), expected) << change << " from " << end;
  }
}

TEST_F(DaosTest, WhatAFullDiskHasRefusedIsKeptWithTheNextWrite) {
  auto& inventory = InventoryDao::Instance();
  {
    const FullDisk full;
    World.ExpectError("was not written");
    inventory.SetItemAmount(InventoryType::Level, 2, false);
    UserPropertiesDao::Instance().SyncId.Set(5);
    EXPECT_EQ(UserPropertiesDao::Instance().SyncId(), 5)
        << "or the server would be asked for the state again and again";
    InboxDao::Instance().AddEntity("a friend", InboxSourceType::TeamHelp, 7);  // a new table
  }
  inventory.SetItemAmount(InventoryType::Coin, 7, false);
  const Kills now(World.Folder(), [] {});
  now.ForEach("ud.lvl0", [](DatabaseService& database) {
    InventoryDao kept;
    kept.Open(database);
    EXPECT_EQ(kept.GetInventoryAmount(InventoryType::Level), 2);
    EXPECT_EQ(kept.GetInventoryAmount(InventoryType::Coin), 7);
    InboxDao inbox;
    inbox.Open(database);
    EXPECT_EQ(inbox.GetCount(), 1);
  });
}

TEST_F(DaosTest, PropertiesStandBrokenValues) {
  auto& player = UserPropertiesDao::Instance();
  EXPECT_EQ(player.LoadedSuperBallTutorialLevel(), -1);
  player.SetValue("win_streak", std::string("12a"));
  EXPECT_EQ(player.WinStreak(), 0);
  player.SetValue("last_loaded_ad_ecpm", std::string("1e-3"));
  EXPECT_EQ(player.LastLoadedAdEcpm(), 0.001);
  player.SetValue("purchased_offers", std::string("12,abc,,34"));
  EXPECT_THAT(player.PurchasedSpecialOffersList(), ElementsAre(12, 34));
  player.SetPurchasedSpecialOffersList({});
  EXPECT_THAT(player.PurchasedSpecialOffersList(), ElementsAre());
  player.SetValue("chat_blocked_user_list", std::string("{}"));
  EXPECT_THAT(player.ChatBlockedUserList(), ElementsAre());
  player.SetValue("user_token", std::string("of an earlier version"));
  EXPECT_EQ(player.Token(), "of an earlier version");
  player.Nickname.Set("O'Hara");
  EXPECT_EQ(player.Nickname(), "O'Hara");
  player.SetValue("tutorial_map", 1);
  player.SetValue("tutorial_shop", 1);
  player.UnsetKey("tutorial_shop");
  EXPECT_THAT(player.GetSetTutorialKeys(), ElementsAre("tutorial_map"));

  const std::string id = player.DeviceId();
  EXPECT_THAT(id, testing::MatchesRegex("[-_a-zA-Z0-9]+"));
  EXPECT_EQ(id.size(), 22u);
  EXPECT_EQ(player.DeviceId(), id);
}

TEST_F(DaosTest, OldNotesOfPaidPrizesGo) {
  auto& player = UserPropertiesDao::Instance();
  player.SetValue("claim_purchase_GPA.1_0_0", std::string("paid"));
  player.SetValue("paid_for_team", true);
  player.Write([&] {
    for (int event = 0; event < 300; ++event) {
      player.SetValue(fmt::format("claim_star_race_{}_1", event), std::string("paid"));
      player.SetValue(fmt::format("paid_space_trip_{}", event), 3);
    }
  });
  auto& read = Reopened<UserPropertiesDao>();
  const auto isKnown = [&](const char* key) { return read.HasKey(key); };
  EXPECT_TRUE(isKnown("claim_purchase_GPA.1_0_0") && isKnown("paid_for_team"));
  EXPECT_TRUE(isKnown("claim_star_race_50_1") && isKnown("paid_space_trip_50"));
  EXPECT_FALSE(isKnown("claim_star_race_49_1") || isKnown("paid_space_trip_49"));
}

TEST_F(DaosTest, TheDeviceRemembersItsStarts) {
  auto& device = GeneralDao::Instance();
  EXPECT_TRUE(GeneralPreferences::MusicEnabled());
  EXPECT_FALSE(GeneralPreferences::NotificationsEnabled());
  EXPECT_TRUE(GeneralPreferences::HintEnabled());
  GeneralPreferences::SetHintEnabled(false);
  EXPECT_FALSE(GeneralPreferences::HintEnabled());
  EXPECT_FALSE(device.GetValue("hint_state", true));
  EXPECT_EQ(device.InstallDate(), TimeUtils::FromUnixTimeInSeconds(Now));
  EXPECT_EQ(device.UpdateVersions().forcedupdateversions(0).version(), "0.0.0");
  EXPECT_FALSE(device.SeasonalLeaderboardData());

  device.CalculateTimeSinceLastLaunch();
  EXPECT_FALSE(device.TimeSpanSinceLastLaunch());
  SetTime(Now + 90);
  device.CalculateTimeSinceLastLaunch();
  EXPECT_EQ(std::chrono::floor<std::chrono::seconds>(*device.TimeSpanSinceLastLaunch()), std::chrono::seconds(90));
  SetTime(Now);
  device.CalculateTimeSinceLastLaunch();
  EXPECT_EQ(device.TimeSpanSinceLastLaunch(), std::chrono::seconds(0)) << "the clock was set back";

  const auto seen = TimeUtils::FromUnixTimeInSeconds(1'700'000'000);
  EXPECT_EQ(device.SoftUpdateDialogLastSeenDate(), TimeUtils::Utc());
  device.SetSoftUpdateDialogLastSeenDate(seen);
  EXPECT_EQ(device.SoftUpdateDialogLastSeenDate(), seen);
}

TEST_F(DaosTest, EventsKeepWhatThePlayerHasSeen) {
  auto& events = MarathonEventDao::Instance();
  const auto event = [](int id, int64_t start, int64_t finish, int version = 1) {
    return std::make_shared<BaseEventEntity>(id, start, finish, version, IndicatorState::Seen, StoredJson("{}"));
  };
  events.InsertOrUpdateEntitiesWithoutSeenState({event(5, Now, Now + 100), event(6, Now - 50, Now + 200),
                                                 event(7, Now - 50, Now), event(8, Now + 300, Now + 400)});
  EXPECT_EQ(events.GetActiveEntry()->Id, 6) << "the last to end";
  EXPECT_THAT(Ids(events.GetAllNotFinishedEntities()), ElementsAre(5, 6, 8));
  EXPECT_EQ(events.GetNextEntry(6)->Id, 5);
  EXPECT_EQ(events.FindByPrimaryKey(5)->SeenState, IndicatorState::NotShown);

  events.SetEventIndicatorState(5, IndicatorState::Shown);
  events.InsertOrUpdateEntitiesWithoutSeenState({event(5, Now, Now + 500, 2)});
  const auto stored = Reopened<MarathonEventDao>().FindByPrimaryKey(5);
  EXPECT_EQ(stored->SeenState, IndicatorState::Shown);
  EXPECT_TRUE(stored->Equals(*event(5, Now, Now + 500, 2)));
  MarathonEventDao::Instance().InsertEntity(event(0, Now - 50, Now + 900));
  EXPECT_EQ(MarathonEventDao::Instance().GetActiveEntry()->Id, 5) << "one without an id hides no other";
  MarathonEventDao::Instance().SetEntityDirty(stored);
  EXPECT_FALSE(stored->Equals(*event(5, Now, Now + 500, 2)));
}

TEST_F(DaosTest, OffersRunBetweenTheirTimes) {
  auto& offers = CoinFrenzyOfferDao::Instance();
  const auto offer = [&](int id, int64_t start, int64_t finish, const char* key) {
    offers.InsertEntity(std::make_shared<CoinFrenzyOfferEntity>(int64_t(id) << 40, start, finish, key));
  };
  offer(1, Now - 100, Now + 10, "it's");
  offer(2, Now - 99, Now + 10, "it's");
  offer(3, Now - 99, Now + 20, "it's");
  offer(4, Now - 99, Now + 20, "other");
  offer(5, Now, Now + 20, "it's");
  offer(6, Now - 99, Now, "it's");
  EXPECT_THAT(Ids(offers.GetActiveOffersFilterByKeys({"it's"}, Now - 100)), ElementsAre(3ll << 40, 2ll << 40));
  EXPECT_THAT(offers.GetActiveOffersFilterByKeys({}, 0), ElementsAre());

  auto& special = SpecialOfferDao::Instance();
  for (int id = 1; id <= 15; ++id) special.InsertEntity(std::make_shared<OfferEntity>(OfferEntity{.Id = id}));
  EXPECT_THAT(Ids(Reopened<SpecialOfferDao>().GetAllEntries()), ElementsAre(6, 7, 8, 9, 10, 11, 12, 13, 14, 15));
}

TEST_F(DaosTest, AJoinedCoinMachineOutlastsThePlannedOnes) {
  for (int id = 1; id <= 12; ++id)
    CoinFrenzyOfferDao::Instance().InsertEntity(std::make_shared<CoinFrenzyOfferEntity>(id));
  CoinFrenzyMetaDao::Instance().InsertEntity(std::make_shared<CoinFrenzyMetaEntity>(1));
  EXPECT_THAT(Ids(Reopened<CoinFrenzyOfferDao>().GetAllEntries()), ElementsAre(1, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12));
}

TEST_F(DaosTest, AttributionEventsThatNobodyTakesDoNotPileUp) {
  auto& events = AppsFlyerEventDao::Instance();
  events.Write([&] {
    for (int i = 0; i < 1001; ++i) events.InsertEntity(std::make_shared<AppsFlyerEventEntity>());
  });
  World.Scopes.GetServiceScope(GeneralDataScope)->DeregisterService<AppsFlyerEventDao>();
  EXPECT_EQ(AppsFlyerEventDao::Instance().GetAllEntries().size(), 1000u);
}

TEST_F(DaosTest, PurchasesAreForgottenTenAtATime) {
  auto& history = PurchaseHistoryDao::Instance();
  EXPECT_EQ(history.GetTotalBundleValue(), 0);
  for (int i = 1; i <= 50; ++i) history.Record({.BundleId = "coins", .BundleValue = 2});
  EXPECT_EQ(history.GetTotalBundleValue(), 100);
  history.Record({.BundleId = "last", .BundleValue = 2});
  const auto rows = history.GetAllEntries();
  EXPECT_EQ(rows.size(), 41u);
  EXPECT_EQ(rows.front()->Id, 11);
  EXPECT_EQ(rows.back()->BundleId, "last");
}

TEST_F(DaosTest, ProgressFromBeforeAnEventIsAddedOrReplaced) {
  auto& before = MissionCenterPreEventDao::Instance();
  for (const auto& [progress, time] : {std::pair{3, 100}, {4, 200}, {5, 300}})
    for (const auto type : {MissionType::CollectStars, MissionType::ReachSpaceTripStage})
      before.AddProgressEntry(type, progress, time);
  EXPECT_EQ(before.GetTotalProgress(MissionType::CollectStars, 150), 9);
  EXPECT_EQ(before.GetTotalProgress(MissionType::ReachSpaceTripStage, 150), 5);
  EXPECT_EQ(before.GetTotalProgress(MissionType::ReachSpaceTripStage, 301), 0);
  before.ResetMissionProgress(MissionType::CollectStars);
  EXPECT_EQ(before.GetTotalProgress(MissionType::CollectStars, 0), 0);
  EXPECT_EQ(before.GetTotalProgress(MissionType::ReachSpaceTripStage, 0), 5);
}

TEST_F(DaosTest, PassRewardsHaveBitsOfTheirOwn) {
  RivetPassMetaEntity pass;
  pass.SetClaimState(PassPathType::Extra, 3, true);
  EXPECT_EQ(pass.PremiumClaimStates, 1ll << 53);
  EXPECT_FALSE(pass.GetClaimState(PassPathType::Premium, 3));
  pass.SetClaimState(PassPathType::Premium, 53, true);
  pass.SetClaimState(PassPathType::Extra, 14, true);
  EXPECT_EQ(pass.PremiumClaimStates, 1ll << 53) << "there are no such rewards";
  EXPECT_TRUE(pass.GetClaimState(PassPathType::Premium, 50));
}

TEST_F(DaosTest, AChestCountsWhatThePlayerDidForHisTeam) {
  pb::TeamChestInfoMeta info;
  info.set_teamprogress(90);
  auto& member = *info.add_chestmembers();
  member.set_userid(7);
  member.set_progress(40);
  TeamChestMetaEntity chest;
  const auto update = [&](int64_t userTeam) {
    chest.UpdateDataWithInfoMeta(TeamChestEventState::Playing, &info, 1, 55, false, false, 7, userTeam);
    return chest.PlayerProgress;
  };
  EXPECT_EQ(update(55), 40);
  EXPECT_EQ(update(56), 0) << "he has left the team";
  chest.State = TeamChestEventState::Completed;
  info.set_teamprogress(100);
  update(55);
  EXPECT_EQ(chest.TeamProgress, 90);
}

TEST_F(DaosTest, TestsSendTheirStartOnce) {
  auto& tests = AbTestDao::Instance();
  tests.InsertOrUpdateAbTestEntry({.Id = 9, .AbType = "shop", .AbData = "a"});
  const auto stored = tests.FindByPrimaryKey(9);
  stored->DidSendStartEvt = true;
  tests.UpdateEntity(stored);
  tests.InsertOrUpdateAbTestEntry({.Id = 9, .AbType = "shop", .AbData = "b"});
  tests.InsertOrUpdateAbTestEntry({.Id = 4, .AbType = "shop", .AbData = "c", .VariantId = "v"});
  EXPECT_TRUE(tests.FindByPrimaryKey(9)->DidSendStartEvt);
  EXPECT_EQ(tests.GetAbTestDataByAbType("shop", AbTestOrder::Newest), "b");
  EXPECT_EQ(tests.GetAbTestIdAndVariantIdByAbType("shop", AbTestOrder::Oldest), std::pair(4, std::string("v")));
  EXPECT_EQ(tests.GetAbTestIdAndVariantIdByAbType("level", AbTestOrder::Oldest), std::pair(-1, std::string()));

  auto& persisted = PersistedAbTestDao::Instance();
  for (const char* value : {"1", "2", "3", "4"}) {
    persisted.InsertEntity(std::make_shared<PersistedAbTestEntity>(std::nullopt, "shop", value));
    persisted.TryDeleteOldEntries("shop", value, 2);
  }
  EXPECT_FALSE(persisted.GetAbTest("shop", "2"));
  EXPECT_TRUE(persisted.GetAbTest("shop", "3"));
}

// A feature works with one document until it takes over the next.
TEST_F(DaosTest, BrokenDocumentsOfTheServerAreNotTakenOver) {
  auto& bonus = DailyBonusFeatureDao::Instance();
  EXPECT_EQ(bonus.RemoteDataVersion(), -1);
  EXPECT_TRUE(bonus.TrySetRemoteData("{\"a\":1}", 3));
  bonus.SyncData();
  EXPECT_TRUE(bonus.TrySetRemoteData("{\"a\":2}", 4));
  World.ExpectError("Version 5 of daily_bonus is no document");
  EXPECT_FALSE(bonus.TrySetRemoteData("{\"a\":", 5));
  auto& read = Reopened<DailyBonusFeatureDao>();
  EXPECT_EQ(read.RemoteDataVersion(), 4);
  EXPECT_EQ(read.LocalData().Text(), "{\"a\":1}");
  EXPECT_EQ(read.RemoteData().Text(), "{\"a\":2}");
}
TEST_F(DaosTest, AKillLeavesNoDocumentHalfTakenOver) {
  auto& bonus = DailyBonusFeatureDao::Instance();
  const Kills kills(World.Folder(), [&] { bonus.TryTakeOver("{\"a\":1}", 3); });
  std::set<int64_t> seen;
  kills.ForEach("ud.lvl0", [&](DatabaseService& database) {
    seen.insert(SqlInteger(database.ExecuteObjectQuery("SELECT COUNT(*) FROM daily_bonus")));
  });
  EXPECT_THAT(seen, ElementsAre(0, 3)) << "it, its version, and what the feature works with";
}

TEST_F(DaosTest, CardsComeAndGo) {
  auto& cards = CollectionCardDao::Instance();
  cards.AddCardAmount(3, -1);
  cards.AddCardAmount(3, 2);
  cards.AddCardAmount(4, 1);
  cards.AddCardAmount(3, -5);
  EXPECT_THAT(Ids(cards.GetAllEntries()), ElementsAre(4));
  cards.ReplaceAllCards({{7, 2}, {8, 1}});
  EXPECT_EQ(cards.GetCardAmount(4), 0);
  EXPECT_THAT(Ids(Reopened<CollectionCardDao>().GetAllEntries()), ElementsAre(7, 8));
}
