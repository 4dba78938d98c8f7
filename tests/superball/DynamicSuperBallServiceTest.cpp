#include "superball/DynamicSuperBallService.h"

#include <Segmentation/userSegmentationData.pb.h>
#include <gmock/gmock.h>

#include "abtest/UserSegmentationService.h"
#include "database/dao/UserPropertiesDao.h"
#include "levels/data/LevelModifierService.h"
#include "player/InventoryService.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
void Rate(const std::string& rating) {
  pb::UserSegmentationData data;
  auto& entry = *data.add_postcalcentrylist();
  entry.set_key("glicko_rating");
  entry.set_value(rating);
  UserPropertiesDao::Instance().SetUserSegmentationData(data);
  UserSegmentationService::Instance().Initialize();
}

TEST(DynamicSuperBall, FollowsTheRatingAndTheWins) {
  ServiceWorld world;
  auto& service = DynamicSuperBallService::Instance();
  const auto values = [&](int streak, bool isFirst = false) {
    service.TryCalculateCurrentValues(streak, isFirst);
    const auto& now = service.CurrentValues();
    return now ? fmt::format("{} {} {} {:.2f} {:.2f}", now->MatchCount, now->TimeReduction, now->SuperRocketPower,
                             now->LevelDurationChangeRatio, now->ItemAdditionRatio)
               : "none";
  };
  service.InitializeWithDefaultValues();
  EXPECT_EQ(values(20), "none") << "nobody has rated the player";
  for (const char* rating : {"", "none", "50000", "-1"}) {
    Rate(rating);
    service.InitializeWithDefaultValues();
    EXPECT_EQ(values(20), "none") << rating;
  }
  Rate("1500");
  service.InitializeWithDefaultValues();
  EXPECT_EQ(values(9), "5 35 4 0.00 0.00");
  EXPECT_EQ(values(10), "5 35 4 0.00 0.00");
  EXPECT_EQ(values(20), "5 35 4 -0.10 -0.10");
  EXPECT_EQ(values(40), "5 35 4 -0.20 -0.20");
  EXPECT_EQ(values(0, true), "5 35 4 0.25 0.25");

  service.Initialize({{.RatingMax = 1500}, {.RatingMin = 1500, .InitialMatchCount = 4, .MatchCountEnd = 8}}, "");
  EXPECT_EQ(values(20), "6 35 4 -0.10 -0.10");
  service.Initialize({{.ConsecutiveWinStartCount = 10, .ConsecutiveWinEndCount = 10}}, "");
  EXPECT_EQ(values(20), "5 35 4 0.00 0.00");

  InventoryService::Instance().SetCurrentLevel(150);
  service.TryModifyNextLevel(0, false);
  EXPECT_FALSE(LevelModifierService::Instance().IsLevelModified(150));
  service.TryModifyNextLevel(0, true);
  EXPECT_TRUE(LevelModifierService::Instance().IsLevelModified(150));
  EXPECT_EQ(service.GetAnalyticsData().Text(),
            R"({"dynamic_super_ball_state":{"time_change_ratio_for_level":0.25,"item_decrease_ratio_for_level":0.25,)"
            R"("match_count_for_level":5,"time_reduction_for_level":35}})");
}
}  // namespace
}  // namespace game
