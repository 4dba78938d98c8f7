#include "player/PremiumPass.h"

#include <gtest/gtest.h>

#include "database/dao/events/RivetPassEventDao.h"
#include "database/dao/events/RivetPassMetaDao.h"
#include "player/LifeService.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
TEST(PremiumPass, BringsLivesAndAGoldenNameAsLongAsItRuns) {
  ServiceWorld world;
  constexpr int64_t start = ServiceWorld::Start;
  RivetPassEventDao::Instance().InsertEntity(std::make_shared<RivetPassEventEntity>(
      RivetPassEventEntity{.Id = 4, .StartTime = start - 60, .FinishTime = start + 3600}));
  const auto record = std::make_shared<RivetPassMetaEntity>(RivetPassMetaEntity{.Id = 4});
  RivetPassMetaDao::Instance().InsertEntity(record);
  EXPECT_EQ(LifeService::MaxLifeAmount(), 5) << "everybody takes part, not everybody has paid";
  record->IsPremium = true;
  RivetPassMetaDao::Instance().UpdateEntity(record);
  EXPECT_EQ(LifeService::MaxLifeAmount(), 8);

  constexpr int64_t other = 7, player = 0;
  EXPECT_TRUE(PremiumPass::HasGoldenName(player, 0)) << "the server's record of him is older";
  EXPECT_TRUE(PremiumPass::HasGoldenName(other, 4));
  EXPECT_FALSE(PremiumPass::HasGoldenName(other, 3)) << "an earlier pass";

  world.Pass(3600);
  EXPECT_EQ(LifeService::MaxLifeAmount(), 5);
  EXPECT_FALSE(PremiumPass::HasGoldenName(other, 4));
  world.Scopes.DestroyScope(ServiceScopeType::UserDataScope);
  EXPECT_FALSE(PremiumPass::IsActive());
}
}  // namespace
}  // namespace game
