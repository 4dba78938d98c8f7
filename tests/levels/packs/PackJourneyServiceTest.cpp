/*
 * Checks how packs are tied to the player's levels: which comes next, what its level pays, which
 * levels it brings and when another is due. Small JSON files stand for the packs, and the service
 * reads them in Initialize, so they must be there before it. A win is played by setting the level
 * and then reporting it, after which the service is asked what has changed.
 */
#include "levels/packs/PackJourneyService.h"

#include <gmock/gmock.h>

#include "player/InventoryService.h"
#include "player/UserService.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using testing::ElementsAre;

class PackJourney : public testing::Test {
 protected:
  // World is a member and is therefore ready, with its three pack files, when this body runs.
  PackJourney() { Journey().Initialize(); }
  static PackJourneyService& Journey() { return PackJourneyService::Instance(); }
  static std::string Pack(int index, int level) {
    return R"({"PackIndex": )" + std::to_string(index) + R"(, "PackTag": "pack)" + std::to_string(index) +
           R"(", "UnlockLevel": )" + std::to_string(level) + "}";
  }
  // The level is set first, because the report of the win does not carry it.
  static void Win(int level) {
    InventoryService::Instance().SetCurrentLevel(level);
    UserService::Instance().OnLevelWon(3, 1);
  }
  ServiceWorld World{{{"PackData/Seaside.json", Pack(0, 20)},
                      {"PackData/Garden.json", Pack(1, 40)},
                      {"PackData/Adventure.json", Pack(2, 60)}}};
};

TEST_F(PackJourney, GivesEachPackWithItsLevelAndTheLastOneWhenItHasBeenShown) {
  std::vector<int> next;
  for (const int level : {19, 20, 39, 40, 59, 60, 300}) next.push_back(Journey().GetNextItemPackToUnlockIndex(level));
  // The next pack is the first whose level is above the given one, so 20 already leads to pack 1.
  // After the last level it stays at 2 until that pack has been shown.
  EXPECT_THAT(next, ElementsAre(0, 1, 1, 2, 2, 2, 2));
  InventoryService::Instance().SetCurrentLevel(60);
  EXPECT_TRUE(Journey().IsNextPackLowerLevel());
  Win(59);
  // Winning 59 brings the player to 60 and shows pack 2. The answer is now 3, one past the last
  // index.
  EXPECT_EQ(Journey().GetNextItemPackToUnlockIndex(), 3);
  EXPECT_TRUE(Journey().IsLastPackUnlocked());
  EXPECT_FALSE(Journey().IsNextPackLowerLevel());
}

TEST_F(PackJourney, PaysForTheLevelThatIntroducesAPack) {
  const auto coins = [] { return InventoryService::Instance().Coins(); };
  const int before = coins();
  Win(39);
  EXPECT_EQ(Journey().GetLastUnlockedItemPack()->PackIndex, 1);
  EXPECT_TRUE(Journey().ShouldShowLevelItemPackTutorialLevel(40));
  // Winning 39 unlocks the pack of level 40 but pays nothing. The 50 coins come with the win of 40
  // itself, and only once.
  EXPECT_EQ(coins(), before);
  Win(40);
  EXPECT_EQ(Journey().GrantedCoins(), 50);
  EXPECT_EQ(coins(), before + 50);
  Win(41);
  EXPECT_EQ(Journey().GrantedCoins(), 0);
  EXPECT_EQ(coins(), before + 50);
}

// Whoever was already beyond the level of a new pack plays its levels all the same.
TEST_F(PackJourney, PlaysTheLevelsOfAPackWhenItComes) {
  Win(64);
  std::vector<int> played;
  for (const int level : {64, 65, 75, 76}) played.push_back(Journey().TryGetItemPackLevelNo(level));
  // The pack's level 60 was already passed, so its levels start after the win of 64: 65 plays 60
  // and 75 plays 70, eleven levels in all. Outside that range the answer is -1.
  EXPECT_THAT(played, ElementsAre(-1, 60, 70, -1));
}

TEST_F(PackJourney, KnowsPacksByTheirTags) {
  EXPECT_EQ(Journey().GetPackIndexById("rivetworld"), -1);
  EXPECT_EQ(Journey().GetPackIndexById("pack2"), 2);
  // An unknown tag gives -2, because -1 is the index of a real pack.
  EXPECT_EQ(Journey().GetPackIndexById("of another version"), -2);
}

// Nobody is asked to update the game for a pack that does not exist.
TEST(PackJourneyDate, IsKnownOnlyWhereTheNextPackHasOne) {
  const auto timeFor = [](const std::string& date) {
    // Each call has a world of its own, so the service has to be initialized again to read the new
    // file.
    const ServiceWorld world{{{"PackData/Adventure.json", R"({"PackIndex": 2, "NextPackDate": ")" + date + "\"}"}}};
    PackJourneyService::Instance().Initialize();
    return PackJourneyService::Instance().GetUpcomingPackAvailableTimeInSeconds();
  };
  EXPECT_EQ(timeFor(""), 0);
  // The date counts from its midnight in UTC.
  EXPECT_EQ(timeFor("2027-03-01"), 1803859200);
}
}  // namespace
}  // namespace game
