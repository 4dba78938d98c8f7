#include "gameplay/effects/ParticleService.h"

#include <gtest/gtest.h>

#include "gameplay/effects/PoolableParticle.h"
#include "tests/gameplay/LevelGame.h"

namespace game {
namespace {
TEST(TrailOfSparks, FliesAlongItsPathAndIsOver) {
  LevelGame game(12, {.Goals = {{'a', 3}}, .Others = {}});
  const Vec3 end(2, 3, 0);
  PoolableParticle& trail = ParticleService::Instance().PlayTrailParticle(TimeTrailParticlePath, Vec3(0),
                                                                          {Vec3(0), Vec3(2, 0, 0), end}, 0.3f);
  trail.Play();
  game.Run(0.7);
  EXPECT_LT(glm::distance(trail.Object().Position(), end), 1);
  game.Run(1);
  EXPECT_TRUE(trail.IsInPool()) << "its last sparks have gone";
}
}  // namespace
}  // namespace game
