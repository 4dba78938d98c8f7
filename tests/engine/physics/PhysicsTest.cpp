#include "engine/physics/Physics.h"

#include <gmock/gmock.h>

#include "engine/drawing/Mesh.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/RectFrame.h"
#include "tests/support/World.h"

using namespace engine;
using testing::ElementsAre;

namespace {
std::vector<std::string> story;

class Faller : public Component {
 public:
  void TriggerEntered(Collider& trigger) override {
    story.push_back(Object().Name() + " in " + trigger.Object().Name());
  }
};
COMPONENT(Faller);

class ABody : public testing::Test {
 protected:
  void SetUp() override { story.clear(); }

  BoxCollider& Box(const std::string& name, BoxRole role, Vec3 at, Vec3 size) {
    SceneObject& object = SceneObject::Create(name);
    object.SetPosition(at);
    auto& box = object.Add<BoxCollider>();
    box.SetSize(size);
    box.SetRole(role);
    return box;
  }
  // Like the game's things: the body on the object, its hull on a child.
  RigidBody& Thing(const std::string& name, Vec3 at, float size = 1) {
    static const auto cube = [] {
      auto mesh = std::make_shared<Mesh>();
      for (int i = 0; i < 8; ++i) mesh->Hull.push_back(Vec3(i & 1, i >> 1 & 1, i >> 2 & 1) - 0.5f);
      return mesh;
    }();
    SceneObject& object = SceneObject::Create(name);
    object.SetPosition(at);
    object.Add<Faller>();
    SceneObject& model = SceneObject::Create("model", &object);
    model.SetLocalScale(size);
    model.Add<MeshCollider>().SetMesh(cube);
    return object.Add<RigidBody>();
  }
  std::string Hits(Vec3 from, Vec3 direction, LayerMask layers = AllLayers) {
    CastHit hits[9];
    std::string names;
    for (size_t i = 0, count = physics.RayCast(from, direction, 100, layers, hits); i < count; ++i)
      names += (i ? " " : "") + (hits[i].Body ? hits[i].Body->Object().Name() : hits[i].Collider->Object().Name());
    return names;
  }

  World world;
  Physics& physics = Physics::Instance();
  BoxCollider& floor = Box("floor", BoxRole::Wall, {0, -5, 0}, {20, 10, 20});
};

TEST_F(ABody, FallsThroughTheTriggerLiesAndSleeps) {
  Box("trigger", BoxRole::Trigger, {0, 2, 0}, {4, 1, 4});
  RigidBody& duck = Thing("duck", {0, 5, 0});
  world.Run(0.5);
  EXPECT_NEAR(duck.Object().Position().y, 5 - 9.81 * 0.5 * 0.5 / 2, 0.15);
  world.Run(5);
  EXPECT_NEAR(duck.Object().Position().y, 0.5, 0.01);
  EXPECT_THAT(story, ElementsAre("duck in trigger"));
  const unsigned version = duck.Object().Version();
  world.Run(1);
  EXPECT_EQ(duck.Object().Version(), version) << "at rest nothing is written";
}

TEST_F(ABody, StandsStillWhileTheSimulationIsOffButIsFound) {
  RigidBody& duck = Thing("duck", {0, 5, 0});
  world.Run(0.2);
  physics.SetSimulating(false);
  const Vec3 place = duck.Object().Position(), speed = duck.Velocity();
  duck.AddForce({0, 0, 50});
  world.Run(1);
  EXPECT_EQ(duck.Object().Position(), place);
  duck.Object().SetPosition({3, 3, 0});
  EXPECT_EQ(Hits({3, 9, 0}, {0, -1, 0}), "duck floor");
  duck.Object().SetLocalScale(3);
  EXPECT_EQ(Hits({4.4f, 9, 0}, {0, -1, 0}), "duck floor") << "hulls grow with their object";
  duck.Object().SetLocalScale(1);
  EXPECT_EQ(Hits({4.4f, 9, 0}, {0, -1, 0}), "floor");
  physics.SetSimulating(true);
  world.Run(0.1);
  EXPECT_NEAR(duck.Velocity().y, speed.y - 9.81 * 0.1, 0.3) << "goes on with its speed";
  EXPECT_NEAR(duck.Velocity().z, 50 * Physics::StepTime, 0.01) << "a force waits for the next step, and acts for one";
  duck.AddForce({0, 0, 50});
  duck.Object().SetActive(false);
  duck.Object().SetActive(true);
  world.Run(0.1);
  EXPECT_EQ(duck.Velocity().z, 0) << "nobody pushes who comes anew";
}

TEST_F(ABody, WakesWhoLeansOnIt) {
  RigidBody &low = Thing("low", {0, 0.5f, 0}), &high = Thing("high", {0, 1.5f, 0});
  world.Run(4);
  low.SetKinematic(true);
  low.Object().SetPosition({5, 5, 0});
  world.Run(2);
  EXPECT_NEAR(high.Object().Position().y, 0.5, 0.01);
  EXPECT_EQ(low.Object().Position(), Vec3(5, 5, 0));
  low.SetKinematic(false);
  world.Run(3);
  EXPECT_NEAR(low.Object().Position().y, 0.5, 0.01);
}

TEST_F(ABody, ComesBackOutOfTheFloor) {
  RigidBody& squeezed = Thing("squeezed", {0, -0.3f, 0}, 0.3f);
  world.Run(2);
  EXPECT_NEAR(squeezed.Object().Position().y, 0.15, 0.02);
}

TEST_F(ABody, PassesThroughWhatItIgnores) {
  RigidBody &ghost = Thing("ghost", {0, 3, 0}), &solid = Thing("solid", {4, 3, 0}),
            &other = Thing("other", {4, 0.5f, 0});
  auto& hull = *ghost.Object().GetInTree<MeshCollider>();
  hull.Ignore(floor);
  const auto mesh = hull.Mesh();
  hull.SetMesh(nullptr);
  hull.SetMesh(mesh);
  const int layer = LayerNumber("Ghosts");
  solid.Object().SetLayerInTree(layer);
  other.Object().SetLayerInTree(layer);
  physics.IgnoreLayers(layer, layer);
  other.Object().SetActive(false);
  other.Object().SetActive(true);  // some come only now
  world.Run(1.5);
  EXPECT_LT(ghost.Object().Position().y, -2);
  EXPECT_NEAR(solid.Object().Position().y, 0.5, 0.01) << "inside the other one";
  physics.IgnoreLayers(layer, layer, false);
  float fastest = 0;
  for (int i = 0; i < 240; ++i) {
    world.Frame();
    fastest = std::max({fastest, glm::length(solid.Velocity()), glm::length(other.Velocity())});
  }
  EXPECT_LT(fastest, 3) << "overlaps are pushed apart gently";
  EXPECT_GT(glm::distance(solid.Object().Position(), other.Object().Position()), 0.9);
}

TEST_F(ABody, FollowsItsParentsMoves) {
  SceneObject& board = SceneObject::Create("board");
  RigidBody& duck = Thing("duck", {0, 0.5f, 0});
  duck.Object().SetParent(&board);
  world.Run(3);
  board.SetPosition({2, 1, 0});
  EXPECT_EQ(Hits({2, 9, 0}, {0, -1, 0}), "duck floor");
  world.Run(1);
  EXPECT_NEAR(duck.Object().Position().x, 2, 0.01);
  EXPECT_NEAR(duck.Object().Position().y, 0.5, 0.01);
}

TEST_F(ABody, OfTouchIsFoundByRaysOnly) {
  BoxCollider& button = SceneObject::Create("button").Add<BoxCollider>();
  button.Object().SetPosition({0, 4, 3});
  button.Object().Add<RectFrame>().SetSize({2, 1});
  Thing("duck", {0, 9, 3});
  const Vec3 away{0, 0, 1};
  EXPECT_EQ(Hits({0.9f, 4.4f, -9}, away), "button") << "though it is flat";
  EXPECT_EQ(Hits({1.1f, 4.4f, -9}, away), "");
  button.Object().SetLocalScale({2, 1, 0});
  EXPECT_EQ(Hits({1.1f, 4.4f, -9}, away), "button");
  button.Object().SetEuler({0, 0, 90});
  EXPECT_EQ(Hits({1.1f, 4.4f, -9}, away), "");
  EXPECT_EQ(Hits({0.4f, 5.9f, -9}, away), "button");
  EXPECT_EQ(Hits({0.4f, 5.9f, -9}, away, Layers({"Elsewhere"})), "");
  EXPECT_FALSE(physics.CheckBox({0, 4, 3}, Vec3(1), Quat(1, 0, 0, 0), AllLayers));
  button.Object().SetActive(false);
  EXPECT_EQ(Hits({0.4f, 5.9f, -9}, away), "");
  world.Run(2);
  EXPECT_EQ(Hits({0, 0.5f, -9}, away), "duck") << "nothing bumps into it";
}

TEST_F(ABody, IsFoundByBallsAndBoxes) {
  physics.SetSimulating(false);
  Thing("left", {-2, 3, 0});
  Thing("right", {2, 3, 0});
  CastHit hits[4];
  ASSERT_EQ(physics.SphereCast({-1.2f, 9, 0}, 0.5f, {0, -1, 0}, 5.9f, AllLayers, hits), 1u);
  EXPECT_EQ(hits[0].Body->Object().Name(), "left");
  EXPECT_NEAR(hits[0].Distance, 5.1, 0.1);
  Collider* found[4];
  EXPECT_EQ(physics.OverlapSphere({0, 3, 0}, 1.4f, AllLayers, found), 0u);
  ASSERT_EQ(physics.OverlapSphere({0, 3, 0}, 1.6f, AllLayers, found), 2u);
  EXPECT_EQ(found[0]->Body()->Object().Name(), "left");
  EXPECT_EQ(physics.OverlapSphere({0, 3, 0}, 1.6f, AllLayers, std::span(found, 1)), 1u);
  const Vec3 half{1.2f, 0.1f, 0.1f};
  EXPECT_FALSE(physics.CheckBox({0, 3, 0}, half, Quat(1, 0, 0, 0), AllLayers));
  EXPECT_TRUE(physics.CheckBox({0, 3, 0}, {1.6f, 0.1f, 0.1f}, Quat(1, 0, 0, 0), AllLayers));
  EXPECT_FALSE(physics.CheckBox({0, 3, 0}, {1.6f, 0.1f, 0.1f}, FromEuler({0, 0, 90}), AllLayers));
}

// Whoever plays the same level again sees the same heap.
TEST(Heap, ComesOutTheSameToTheBit) {
  const auto fall = [] {
    World world;
    SceneObject& floor = SceneObject::Create("floor");
    floor.SetPosition({0, -5, 0});
    auto& ground = floor.Add<BoxCollider>();
    ground.SetSize({20, 10, 20});
    ground.SetRole(BoxRole::Wall);
    const auto mesh = std::make_shared<Mesh>();
    mesh->Hull = {{-0.6f, -0.3f, -0.4f}, {0.6f, -0.3f, -0.4f}, {0, 0.5f, -0.4f}, {0, 0, 0.7f}};
    std::vector<SceneObject*> things;
    for (int i = 0; i < 40; ++i) {
      SceneObject& thing = *things.emplace_back(&SceneObject::Create("thing"));
      thing.SetPosition({i % 3 * 0.9f, 1 + float(i) * 0.5f, i % 2 * 0.8f});
      thing.SetEuler(Vec3(float(i * 37), float(i * 11), 0));
      thing.Add<RigidBody>();
      thing.Add<MeshCollider>().SetMesh(mesh);
    }
    world.Run(3);
    std::vector<float> places;
    for (const SceneObject* thing : things)
      for (int axis = 0; axis < 3; ++axis) places.push_back(thing->Position()[axis]);
    return places;
  };
  const auto first = fall();
  EXPECT_EQ(first, fall());
  EXPECT_GT(*std::min_element(first.begin(), first.end()), -10);
}
}  // namespace
