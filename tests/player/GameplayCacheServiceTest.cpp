/*
 * Writes the gameplay cache to text, resets it and reads it back, to show that a full round trip
 * restores the same state and that unusable text is refused. The loaded values then decide whether
 * the data of an event still fits.
 */
#include "player/GameplayCacheService.h"

#include <gtest/gtest.h>

#include "tests/support/GameWorld.h"

namespace game {
namespace {
TEST(GameplayCache, ComesBackFromItsTextOrStaysAsItIs) {
  GameWorld world({ServiceScopeType::ApplicationScope});
  auto& cache = GameplayCacheService::Instance();
  cache.SetHelmetRushEventInfo(7, 2);
  cache.HelmetRushWinStreak = 5;
  cache.SuperBallCharge = 0.25f;
  cache.ItemHuntIsBoostModeActive = true;
  const std::string saved = cache.Serialize();
  // The stored key differs from the name of the field. Text saved earlier can be read only as long
  // as this key stays.
  EXPECT_NE(saved.find(R"("starTournamentWinStreak":5)"), std::string::npos) << "its stored name: " << saved;

  cache.Reset();
  EXPECT_EQ(cache.HelmetRushWinStreak, 0);
  // Nothing at all, the wrong kind of root, a cut-off object, a text in place of a number, and two
  // numbers too large for an int.
  for (const char* broken :
       {"", "[]", "{", R"({"winStreak":"3"})", R"({"winStreak":1e99})", R"({"winStreak":9999999999})"})
    EXPECT_FALSE(cache.Deserialize(broken)) << broken;
  EXPECT_FALSE(cache.IsPreviousCacheLoaded());

  ASSERT_TRUE(cache.Deserialize(saved));
  EXPECT_TRUE(cache.IsPreviousCacheLoaded());
  EXPECT_EQ(cache.Serialize(), saved);
  EXPECT_TRUE(cache.ShouldLoadHelmetRushData(7, 2));
  EXPECT_FALSE(cache.ShouldLoadHelmetRushData(7, 3)) << "it has gone on";
  EXPECT_FALSE(cache.ShouldLoadHelmetRushData(8, 2)) << "it is another event";
}
}  // namespace
}  // namespace game
