#include "startup/upgrades/VersionUpgradeService.h"

#include <gtest/gtest.h>

#include "database/dao/DailyBonusMetaDao.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/ProfileDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "database/dao/events/EventDaos.h"
#include "database/dao/events/HelmetRushMetaDao.h"
#include "engine/desk/DeskCrashReporter.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "gameplay/analytics/LevelSessionData.h"
#include "levels/data/FileService.h"
#include "levels/saves/GameplayLoadService.h"
#include "levels/saves/GameplaySaveData.h"
#include "levels/saves/SecureJsonUtils.h"
#include "player/GameplayCacheService.h"
#include "player/InventoryService.h"
#include "social/profile/ProfileRandomUtil.h"
#include "startup/scenes/SceneManager.h"
#include "startup/upgrades/UnlimitedInventoryLimitUtil.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/ServiceWorld.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
void Update(const char* from, const char* to) {
  GeneralDao::Instance().SetLastKnownVersion(*Version::Parse(from));
  VersionUpgradeService::TryResolveVersionUpgrades(*Version::Parse(to));
  EXPECT_EQ(GeneralDao::Instance().LastKnownVersion(), Version::Parse(to));
}

TEST(VersionUpgradeServiceTest, EachStepIsDoneByTheUpdateThatBringsIt) {
  ServiceWorld world;
  const auto rankAfter = [](const char* from, const char* to, int seen = 0) {
    UserPropertiesDao::Instance().DiviVoriLastSeenRank.Set(seen);
    Preferences::Instance().SetInt("DuckRaceLastSeenRank", 3);
    Update(from, to);
    return UserPropertiesDao::Instance().DiviVoriLastSeenRank();
  };
  EXPECT_EQ(rankAfter("1.22.9", "1.23.0"), 3);
  EXPECT_EQ(rankAfter("1.22.9", "1.23.0", -1), -3) << "he has seen the end of that race";
  EXPECT_EQ(rankAfter("1.23.0", "1.24.0"), 0);
  EXPECT_EQ(rankAfter("1.9.0", "2.3.0"), 3);
  EXPECT_EQ(rankAfter("1.22.9", "1.22.9"), 0);
}

TEST(VersionUpgradeServiceTest, OneStepComparesOnlyTheMinorNumbers) {
  ServiceWorld world;
  const auto isDone = [](const char* from, const char* to) {
    const auto& installDate = GeneralDao::Instance().CachedInstallDateForLogin;
    installDate.Set("");
    Update(from, to);
    return installDate() != "";
  };
  EXPECT_TRUE(isDone("1.7.0", "1.8.0"));
  EXPECT_FALSE(isDone("1.7.0", "2.3.0"));
  EXPECT_TRUE(isDone("2.3.0", "2.9.0"));
}

TEST(VersionUpgradeServiceTest, OldDataFindsItsNewPlace) {
  ServiceWorld world;
  auto& player = UserPropertiesDao::Instance();
  player.SetValue("daily_last_seed_counter", 7);
  player.SetValue("daily_bonus_sync_flag", true);
  auto& events = HelmetRushEventDao::Instance();
  for (const int id : {1, 2}) {
    events.InsertEntity(std::make_shared<BaseEventEntity>(BaseEventEntity{.Id = id, .Data = StoredJson("{}")}));
    if (id == 2)
      HelmetRushMetaDao::Instance().InsertEntity(
          std::make_shared<HelmetRushMetaEntity>(HelmetRushMetaEntity{.Id = id}));
  }
  const auto level = FileService::GetUpdatedRescueLevelPath("Cave-1");
  ASSERT_TRUE(level);
  WriteFile(*level, "old");

  Update("1.40.0", "1.64.300");
  auto& bonus = DailyBonusMetaDao::Instance();
  EXPECT_EQ(bonus.DailyBonusSeedCounter(), 7);
  EXPECT_TRUE(bonus.NeedSyncDailyBonus());
  EXPECT_FALSE(player.HasKey("daily_last_seed_counter"));
  const auto kept = events.GetAllEntries();
  ASSERT_EQ(kept.size(), 1u) << "only the one that the player had joined";
  EXPECT_NE(kept[0]->Data.Text()->find("rank_rewards"), std::string::npos);
  EXPECT_TRUE(DeskCrashReporter::Instance().Keys()["HelmetRushMigrationState"].starts_with(
      "Meta count: 1, Meta ids: 2, Migrated event entry count: 1, Migrated event data: "));
  EXPECT_FALSE(std::filesystem::exists(*level));
  EXPECT_EQ(ProfileDao::Instance().ProfileAvatarId(), ProfileRandomUtil::GetRandomAvatarIdForUser())
      << "the picture that others have seen so far";
}

TEST(VersionUpgradeServiceTest, OnlyALevelThatWaitsGoesOnAfterAnUpdate) {
  ServiceWorld world;
  GameplaySaveData level;
  level.GameplayAnalyticsSessionData = LevelSessionData().Serialize();
  level.GameplayCache = GameplayCacheService::Instance().Serialize();
  const auto stored = SecureJsonUtils::Protect(JsonFields::Write(level.Fields()));
  ASSERT_TRUE(stored);
  UserPropertiesDao::Instance().LastSessionGameplayStateSave.Set(*stored);
  auto& saved = GameplayLoadService::Instance();
  Update("1.59.0", "1.60.0");
  EXPECT_EQ(saved.GameplaySaveData(), nullptr) << "the player has left it himself";

  saved.LoadLastGameplaySaveData();  // as after a kill
  Update("1.59.0", "1.60.0");
  ASSERT_NE(saved.GameplaySaveData(), nullptr);
  LevelSessionData session;
  ASSERT_TRUE(session.Deserialize(saved.GameplaySaveData()->GameplayAnalyticsSessionData));
  EXPECT_TRUE(session.IsCorrupted);
}

TEST(UnlimitedInventoryLimitUtilTest, FreeTimesOfOldVersionsEndWithTodaysLimit) {
  ServiceWorld world;
  world.Frame();
  InventoryDao::Instance().SetItemAmount(InventoryType::UnlimitedLife, ServiceWorld::Start + 5'000'000, true);
  InventoryDao::Instance().SetItemAmount(InventoryType::UnlimitedTimeBooster, ServiceWorld::Start + 60, true);
  UnlimitedInventoryLimitUtil::TryLimitUnlimitedInventories();
  const auto& inventory = InventoryService::Instance();
  EXPECT_EQ(inventory.GetItemData(InventoryType::UnlimitedLife).GetRemainingTime(), 3'599'999);
  EXPECT_EQ(inventory.GetItemData(InventoryType::UnlimitedTimeBooster).GetRemainingTime(), 60);
}

// After an empty battery a phone may be years behind.
TEST(UnlimitedInventoryLimitUtilTest, AStartWithAClockThatIsBehindLeavesTodaysFreeTimesAlone) {
  using enum InventoryType;
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  auto& clock = Clock::Instance();
  clock.SetUtc(TimeUtils::FromUnixTimeInSeconds(std::time(nullptr)));  // as the server
  game.Run(1);
  for (const auto type : {UnlimitedLife, UnlimitedLightningBooster, UnlimitedTimeBooster})
    InventoryService::Instance().AddItemAmount(type, 86'400, {.Forced = true});
  for (const auto network : {Reachability::LocalNetwork, Reachability::None}) {
    DeskDevice::Instance().SetNetwork(network);
    clock.SetUtc(clock.UtcNow() - std::chrono::days(60));
    ScopeManager::Instance().WaitAndRestart();
    game.RunUntil([] { return SceneManager::Instance().SceneChangeInProgress(); });
    game.RunUntilSceneIsOpen();
    clock.SetUtc(clock.UtcNow() + std::chrono::days(60));
    game.Run(1);
    for (const auto type : {UnlimitedLife, UnlimitedLightningBooster, UnlimitedTimeBooster})
      EXPECT_NEAR(double(InventoryService::Instance().GetItemData(type).GetRemainingTime()), 86'400, 60) << int(type);
  }
}
}  // namespace
}  // namespace game
