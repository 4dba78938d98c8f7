#include "engine/drawing/ParticleSystem.h"

#include <gtest/gtest.h>

#include "engine/scene/SceneObject.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
const std::map<std::string, std::string> effect = {{"Protoforms/Sparks.json", R"({
    "components": {"ParticleSystem": {"Duration": 0.5, "PlaysWhenEnabled": false, "Life": [1, 1], "Speed": [0, 0],
      "Bursts": [{"Count": 5}, {"At": 0.3, "Count": 7}]}},
    "children": [{"name": "Smoke", "components": {"ParticleSystem": {
      "PlaysWhenEnabled": false, "Loops": true, "Rate": 10, "Life": [0.5, 0.5], "Limit": 3}}}]})"}};

TEST(ParticleSystem, PlaysItsRoundAndTellsItsEnd) {
  World world(effect);
  auto& sparks = Instantiate<ParticleSystem>("Sparks");
  auto& smoke = *sparks.Object().Child(0).Get<ParticleSystem>();
  int ends = 0;
  const auto subscription = sparks.Stopped.Subscribe({&sparks, [&ends] { ++ends; }});
  world.Run(0.1);
  EXPECT_EQ(sparks.LiveCount(), 0);

  sparks.Play();
  world.Run(0.1);
  EXPECT_EQ(sparks.LiveCount(), 5);
  world.Run(0.4);
  EXPECT_EQ(sparks.LiveCount(), 12);
  EXPECT_EQ(smoke.LiveCount(), 3) << "never more than its limit";
  sparks.Emit(1);
  world.Run(1.5);
  EXPECT_EQ(sparks.LiveCount(), 0);
  EXPECT_EQ(ends, 0) << "its smoke still rises";
  sparks.Stop();
  world.Run(0.1);
  EXPECT_GT(smoke.LiveCount(), 0) << "the living ones end by themselves";
  world.Run(0.5);
  EXPECT_FALSE(smoke.IsPlaying());
  EXPECT_EQ(ends, 1);

  sparks.Play();
  world.Run(0.1);
  sparks.Clear();
  EXPECT_EQ(sparks.LiveCount() + smoke.LiveCount(), 0);
  world.Run(0.1);
  EXPECT_EQ(ends, 2);
}

TEST(ParticleSystem, LeavesItsParticlesBehind) {
  World world;
  auto& sparks = SceneObject::Create("Sparks").Add<ParticleSystem>();
  sparks.Stop();
  sparks.Emit(1);
  sparks.Object().SetPosition({10, 0, 0});
  world.Frame();
  EXPECT_LT(sparks.WorldBounds().Max.x, 5);
}
}  // namespace
