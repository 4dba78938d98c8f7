/*
 * Checks how pooled objects are handed out, taken back and restored. Spawn takes a waiting copy of
 * a template or makes a new one, and Recycle returns it to its pool with the template's state.
 * Pools belong to a scope: the main scene's serve while that scope is open, the application's
 * after that. World and services are built anew for each test, so no pool carries over.
 */
#include <gmock/gmock.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/Files.h"
#include "foundation/pools/PoolingServices.h"
#include "gameplay/effects/PoolableParticle.h"
#include "tests/support/GameWorld.h"

namespace game {
namespace {
using enum ServiceScopeType;

class Pools : public testing::Test {
 protected:
  GameWorld world{{ApplicationScope, MainSceneScope},
                  {{"Protoforms/Bubble.json", R"({"name": "Bubble", "components": {"PoolableObject": {}},
                     "children": [{"name": "Skin", "components": {"SpriteRenderer": {"Order": 3}}}]})"}}};
  PoolableObject& bubble = *Template::At("Bubble").Root->Get<PoolableObject>();
  // Belongs to the main scene scope, so it must not be used after a test has closed that scope.
  MainScenePoolingService& pools = MainScenePoolingService::Instance();
};

TEST_F(Pools, HandOutWhatWaitsAndGrowWhenNothingDoes) {
  pools.InitializePool(bubble, 2);
  // Two wait in the pool, so the third has to be made on the spot.
  PoolableObject &a = Spawn(bubble), &b = Spawn(bubble), &c = Spawn(bubble, &world.Root());
  EXPECT_EQ(a.Object().Name(), "Bubble(Pooled)");
  EXPECT_TRUE(a.IsAwake() && c.IsAwake());
  EXPECT_EQ(c.Object().Parent(), &world.Root());
  EXPECT_EQ(c.Object().LocalPosition(), Vec3(0));
  // The id changes with a new handing out although the object is the same, so an old id no longer
  // fits it.
  const auto before = b.InstanceId();
  // b goes back before a, so a queue hands out b first where a stack would hand out a.
  b.Recycle();
  a.Recycle();
  EXPECT_FALSE(a.IsAwake());
  EXPECT_EQ(&Spawn(bubble), &b) << "the one that waits longest";
  EXPECT_NE(b.InstanceId(), before);
  EXPECT_EQ(&Spawn(bubble), &a);
}

TEST_F(Pools, GetObjectsBackAsTheyWere) {
  PoolableObject& used = Spawn(bubble);
  SpriteRenderer& skin = *used.Object().GetInTree<SpriteRenderer>();
  // The changes touch both the root and a child, and both must come back to the template's values.
  used.Object().SetLocalScale(2);
  skin.SetOrder(50);
  skin.SetLayer(SortingLayer::Dialog);
  used.Recycle();
  used.Recycle();
  // If another object came out, the checks on the old one below would mean nothing, so the test
  // stops here.
  ASSERT_EQ(&Spawn(bubble), &used);
  EXPECT_NE(&Spawn(bubble), &used) << "it went back twice, but waits once";
  EXPECT_EQ(used.Object().LocalScale(), Vec3(1));
  EXPECT_EQ(skin.Order(), 3);
  EXPECT_EQ(skin.Layer(), SortingLayer::Default);
}

TEST_F(Pools, GetParticlesBackIntoTheirPlaceInTheOrder) {
  // The file has to be there before the template is asked for on the next line.
  WriteFile(world.Folder() / "content/Protoforms/Spark.json",
            R"({"name": "Spark", "components": {"PoolableParticle": {}, "ParticleSystem": {"Order": 3}}})");
  auto& original = *Template::At("Spark").Root->Get<PoolableParticle>();
  PoolableParticle& spark = Spawn(original);
  // The offset adds to the template's order, 3 + 5 = 8. If it survived recycling, the next user
  // would start at 8.
  spark.AddSortingOffset(5);
  EXPECT_EQ(spark.ParticleSystem().Order(), 8);
  spark.Recycle();
  EXPECT_EQ(Spawn(original).ParticleSystem().Order(), 3);
}

TEST_F(Pools, CloseWithTheirScope) {
  pools.InitializePool(bubble, 1);
  // Hung under the world's root, this object outlives the closing of the scope whose pool it came
  // from.
  PoolableObject& kept = Spawn(bubble, &world.Root());
  world.Scopes.DestroyScope(MainSceneScope);
  world.Frame();
  PoolableObject& next = Spawn(bubble);
  EXPECT_EQ(next.Object().Parent()->Parent()->Name(), "ApplicationScope") << "the application's pools serve now";
  const Ref<PoolableObject> late = &kept;
  // Its pool is gone, so recycling has to end the object; the reference is empty after the next
  // frame.
  kept.Recycle();
  world.Frame();
  EXPECT_FALSE(late);
}

TEST_F(Pools, TellOfMistakes) {
  world.ExpectError("Pool object spawn called before pool initialize for Bubble");
  // The spawn is reported but still delivers, and it leaves a pool behind. That is why the
  // InitializePool call that follows finds one already there.
  pools.Spawn("Bubble").Recycle();
  world.ExpectError("Pool of Bubble already initialized!");
  pools.InitializePool(bubble, 1);
  pools.DestroyPool(bubble);
  world.ExpectError("Pool of Bubble couldn't be destroyed because it was not initialized!");
  pools.DestroyPool(bubble);
  pools.InitializePool("Bubble", 1);
  // An unknown name gives null, and no error is announced for it.
  EXPECT_EQ(pools.InitializePool("Nowhere", 1), nullptr);
}
}  // namespace
}  // namespace game
