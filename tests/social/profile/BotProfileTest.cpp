#include "social/profile/BotProfileRandomUtil.h"

#include <gmock/gmock.h>

#include <numeric>

#include "social/profile/MilestoneFrames.h"
#include "social/profile/ProfileRandomUtil.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using testing::ElementsAre, testing::IsEmpty;

TEST(BotProfileTest, EverythingAboutAnOpponentComesFromHisSeed) {
  ServiceWorld world;
  // Of the text "12_abc_3_"; servers and other devices count the same way.
  EXPECT_EQ(BotProfileRandomUtil::CreateSeed(12, "abc", 3), 1389391151);
  EXPECT_NE(BotProfileRandomUtil::CreateSeed(12, "abc", 3), BotProfileRandomUtil::CreateSeed(3, "abc", 12));

  std::map<int, int> avatars, frames;
  for (int i = 0; i < 600; ++i) {
    const int seed = BotProfileRandomUtil::CreateSeed(77, i);
    const ProfileViewModel bot = BotProfileRandomUtil::GetRandomProfile(seed, 1200);
    EXPECT_EQ(bot, BotProfileRandomUtil::GetRandomProfile(seed, 1200));
    ++avatars[bot.AvatarId];
    ++frames[bot.FrameId];
  }
  EXPECT_EQ(avatars.size(), 15) << "all of them are met";
  EXPECT_EQ(frames.size(), 5) << "those that can be earned below level 1200";
  for (int frame = 2; frame <= 5; ++frame) EXPECT_LT(frames[frame], frames[frame - 1]) << "better ones are rarer";
}

TEST(BotProfileTest, FramesAreThoseThatALevelCanHaveEarned) {
  EXPECT_THAT(ProfileRandomUtil::GetAvailableFrameList(0), IsEmpty());
  EXPECT_THAT(ProfileRandomUtil::GetAvailableFrameList(100), ElementsAre(1));
  EXPECT_THAT(ProfileRandomUtil::GetAvailableFrameList(101), ElementsAre(2, 1));
  EXPECT_EQ(ProfileRandomUtil::GetLastUnlockedProfileFrame(0), 1);
  EXPECT_EQ(GetLastCollectedFrameId(100), 2);
}

TEST(BotProfileTest, OpponentsSideBySideHaveDifferentAvatars) {
  ServiceWorld world;
  std::vector<int> taken;
  for (int i = 0; i < ProfileRandomUtil::DefaultAvatarCount; ++i)
    taken.push_back(BotProfileRandomUtil::TryGetRandomProfileExcludingAvatars(5, 50, taken).AvatarId);
  const int first = taken[0];
  std::ranges::sort(taken);
  std::vector<int> all(15);
  std::iota(all.begin(), all.end(), 1);
  EXPECT_EQ(taken, all);
  EXPECT_EQ(BotProfileRandomUtil::TryGetRandomProfileExcludingAvatars(5, 50, taken).AvatarId, first);
}

TEST(BotProfileTest, BadgesFollowHowFarPlayersAreInTheCollection) {
  ServiceWorld world({{"ScriptableObjects/CollectionBadgeDictionaryLocal.json", R"({"CollectionBadgeEntries": [
      {"DlcKey": "Collection2", "FirstBadgeId": 3, "SecondBadgeId": 4},
      {"DlcKey": "Collection1", "FirstBadgeId": 1, "SecondBadgeId": 2}]})"},
                      {"Datasets/Past.json", R"({"past_collections": {"round1_percent": 100}})"},
                      {"Datasets/Current.json", R"({"current_collection": {
      "round1_daily_completion": [{"day": 5, "percent": 100}],
      "round2_daily_completion": [{"day": 9, "percent": 100}, {"day": 20, "percent": 0}]}})"},
                      {"Datasets/Broken.json", "{"}});
  const auto badge = [](const char* data, int day) {
    return BotProfileBadgeData::Read(std::string("Datasets/") + data)->GetBadgeForBot(7, day);
  };
  EXPECT_EQ(badge("Current", 4), 0);
  EXPECT_EQ(badge("Current", 5), 3);
  EXPECT_EQ(badge("Current", 9), 4);
  EXPECT_EQ(badge("Current", 20), 3);
  EXPECT_EQ(badge("Past", 0), 1);
  world.ExpectError("Invalid JSON passed to BotProfileBadgeData!");
  EXPECT_EQ(badge("Broken", 9), 0);
}
}  // namespace
}  // namespace game
