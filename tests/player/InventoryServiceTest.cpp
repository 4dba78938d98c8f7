/*
 * Checks how amounts are added, limited and spent, and how a change made behind the service's back
 * is noticed. Ordinary items hold a count, while the unlimited ones hold the moment in seconds at
 * which they end, so adding to them extends a time. A running free time also changes what spending
 * and displaying the ordinary item do.
 */
#include "player/InventoryService.h"

#include <gtest/gtest.h>

#include "database/dao/InventoryDao.h"
#include "system/DevicePerformanceDetectorService.h"
#include "tests/support/ServiceWorld.h"

namespace game {
using enum InventoryType;

namespace {
constexpr int64_t Now = ServiceWorld::Start;

TEST(InventoryServiceTest, HoldsAmountsBetweenNothingAndTheirLimits) {
  ServiceWorld world;
  auto& inventory = InventoryService::Instance();
  // Adding stops at 999, but an amount already above it is left alone. Forced lifts that limit,
  // though not the five lives. Free time that has run out counts from now, and one still running
  // is extended: 600 + 1800 = 2400. Even forced, it ends at most 359'999 seconds ahead, one second
  // short of 100 hours.
  const struct {
    InventoryType Type;
    int64_t Stored;  // before
    int Added;
    bool Forced;
    int64_t Expected;
  } cases[] = {
      {MagnetBooster, 990, 50, false, 999},
      {MagnetBooster, 1200, 50, false, 1200},
      {TimeBooster, 0, 5000, true, 5000},
      {InventoryType::Life, 4, 3, true, 5},
      {Coin, 10, -20, false, 0},
      {Coin, std::numeric_limits<int>::max(), 10, false, std::numeric_limits<int>::max() + int64_t(10)},
      {UnlimitedLife, Now - 3600, 1800, false, Now + 1800},
      {UnlimitedLife, Now + 600, 1800, false, Now + 2400},
      {UnlimitedLightningBooster, 0, 400'000, true, Now + 359'999},
  };
  for (const auto& [type, stored, added, forced, expected] : cases) {
    inventory.SetItemAmount(type, 0);
    // Forced, so that a case can start above the limit, as the one with 1200 does.
    inventory.SetItemAmount(type, stored, {.Forced = true});
    inventory.AddItemAmount(type, added, {.Forced = forced});
    EXPECT_EQ(inventory.GetItemLongAmount(type), expected) << int(type) << ": " << stored << " + " << added;
  }
}

TEST(InventoryServiceTest, SpendsOnlyWhatIsThereAndNothingInFreeTime) {
  ServiceWorld world;
  auto& inventory = InventoryService::Instance();
  inventory.SetItemAmount(TimeBooster, 2);
  EXPECT_FALSE(inventory.TrySpendItemAmount(TimeBooster, 3));
  inventory.AddItemAmount(UnlimitedTimeBooster, 60);
  EXPECT_EQ(inventory.GetItemData(TimeBooster).ToString(), "01:00");
  EXPECT_TRUE(inventory.TrySpendItemAmount(TimeBooster, 1));
  EXPECT_EQ(inventory.GetItemAmount(TimeBooster), 2);
  // The last argument makes it cost one even in free time: the earlier call left 2, this one
  // leaves 1, and the one after the free minute takes the last.
  EXPECT_TRUE(inventory.TrySpendItemAmount(TimeBooster, 1, true));
  world.Pass(60);
  EXPECT_TRUE(inventory.TrySpendItemAmount(TimeBooster, 1));
  EXPECT_EQ(inventory.GetItemAmount(TimeBooster), 0);
}

TEST(InventoryServiceTest, NoticesWhoChangesTheStoredItemsWhileTheGameSleeps) {
  ServiceWorld world;
  auto& inventory = InventoryService::Instance();
  const auto sleep = [&](bool sleeps) {
    world.Engine().NotifyPause(sleeps);
    world.Frame();
  };
  sleep(true);
  inventory.AddItemAmount(Coin, 1);
  sleep(false);
  EXPECT_FALSE(DevicePerformanceDetectorService::Instance().IsAnomalyAtPerformanceDetected()) << "that was the game";
  sleep(true);
  // Writes past the service, straight to the stored items. The coin above went through the service
  // during the same kind of pause and must not raise the alarm.
  InventoryDao::Instance().SetItemAmount(Coin, 1'000'000, false);
  sleep(false);
  EXPECT_TRUE(DevicePerformanceDetectorService::Instance().IsAnomalyAtPerformanceDetected());
}
}  // namespace
}  // namespace game
