#include "engine/physics2d/Physics2D.h"

#include <gmock/gmock.h>

#include "engine/physics/Physics.h"
#include "engine/physics2d/Collider2D.h"
#include "engine/physics2d/Outline.h"
#include "engine/physics2d/RigidBody2D.h"
#include "engine/scene/ComponentClass.h"
#include "tests/support/World.h"

using namespace engine;
using testing::ElementsAre;

namespace {
class AFlatWorld : public testing::Test, protected RoutineOwner {
 protected:
  SceneObject& Make(const std::string& name, Vec2 at, SceneObject* parent = nullptr) {
    SceneObject& object = SceneObject::Create(name, parent);
    object.SetPosition({at, 7});
    return object;
  }
  RigidBody2D& Ball(const std::string& name, Vec2 at) {
    SceneObject& ball = Make(name, at);
    ball.Add<CircleCollider2D>();
    return ball.Add<RigidBody2D>();
  }
  // Writes all events of this shape into the story.
  void Listen(Collider2D& collider) {
    const auto note = [&](Event<Collider2D&>& event, const std::string& what) {
      _subscriptions.push_back(event.Subscribe(
          {this, [this, what](Collider2D& other) { story.push_back(what + " " + other.Object().Name()); }}));
    };
    note(collider.Touched, "touched");
    note(collider.Entered, "entered");
    note(collider.Left, "left");
  }
  std::string Hits(Vec2 from, float radius, Vec2 direction, LayerMask layers = AllLayers) {
    CastHit2D hits[9];
    std::string names;
    for (size_t i = 0, count = physics.CircleCast(from, radius, direction, 50, layers, hits); i < count; ++i)
      names += (i ? " " : "") + hits[i].Collider->Object().Name();
    return names;
  }

  // A cup, open at its top: concave, and given clockwise.
  static constexpr std::array<Vec2, 8> Cup{{{-3, -1}, {-3, 3}, {-2, 3}, {-2, 0}, {2, 0}, {2, 3}, {3, 3}, {3, -1}}};

  World world{{{"Protoforms/Trigger.json",
                R"({"name": "trigger", "components": {"BoxCollider2D": {"IsTrigger": true, "Size": [6, 1]}}})"}}};
  Physics2D& physics = Physics2D::Instance();
  std::vector<std::string> story;

 private:
  std::vector<Subscription> _subscriptions;
};

TEST_F(AFlatWorld, TakesAsManyStepsInALongFrameAsItsRulesSay) {
  int steps = 0;
  const auto counting = Physics::Instance().Tick.Subscribe({this, [&steps] { ++steps; }});
  world.Frame(0.1);
  EXPECT_EQ(std::exchange(steps, 0), 2);
  physics.SetRules({.MostSteps = 5});
  world.Frame(0.1);
  EXPECT_EQ(steps, 5);
}

TEST_F(AFlatWorld, CatchesABallInAConcaveOutline) {
  auto& cup = Make("cup", {0, 0}).Add<PolygonCollider2D>();
  cup.SetOutline({Cup.begin(), Cup.end()});
  SceneObject& trigger = Instantiate("Trigger");
  trigger.SetPosition({0, 5, 0});
  RigidBody2D& ball = Ball("ball", {0.3f, 8});
  Listen(*ball.Object().Get<Collider2D>());
  world.Run(5);
  EXPECT_NEAR(ball.Object().Position().y, 0.5, 0.03);
  EXPECT_EQ(ball.Object().Position().z, 7) << "depth stays";
  EXPECT_THAT(story, ElementsAre("entered trigger", "left trigger", "touched cup"));
  const unsigned version = ball.Object().Version();
  world.Run(1);
  EXPECT_EQ(ball.Object().Version(), version) << "at rest nothing is written";
  cup.Object().SetPosition({20, 0, 0});
  world.Run(2);
  EXPECT_LT(ball.Object().Position().y, -5) << "taken away, it lets the ball go";
}

TEST_F(AFlatWorld, KnowsWhatLiesInsideAShapeAndWhatNearIt) {
  SceneObject& object = Make("cup", {10, 0});
  auto& cup = object.Add<PolygonCollider2D>();
  cup.SetOutline({Cup.begin(), Cup.end()});
  object.SetLocalScale(2);
  EXPECT_TRUE(cup.Contains({5, 3})) << "in its left wall";
  EXPECT_FALSE(cup.Contains({10, 3})) << "where one drinks from";
  EXPECT_LT(glm::distance(cup.ClosestPoint({10, 1}), Vec2(10, 0)), 0.03f);
  EXPECT_EQ(cup.ClosestPoint({5, 3}), Vec2(5, 3)) << "it lies inside";
  object.SetPosition({20, 0, 0});
  EXPECT_FALSE(cup.Contains({5, 3})) << "at once, without a step";
  cup.SetEnabled(false);
  EXPECT_FALSE(cup.Contains({15, 3}));
}

TEST_F(AFlatWorld, LetsTwoSurfacesDecideTogetherHowHighABallBounces) {
  const auto bounce = [&](Combine2D combine) {
    SceneObject& floor = Make("floor", {0, -0.5f});
    auto& ground = floor.Add<BoxCollider2D>();
    ground.SetSize({40, 1});
    ground.SetSurface({.BounceCombine = combine});
    RigidBody2D& ball = Ball("ball", {0, 2.5f});
    ball.Object().Get<Collider2D>()->SetSurface({.Bounciness = 0.8f, .BounceCombine = combine});
    world.Run(1);  // it is on its way up again
    const float height = ball.Object().Position().y;
    floor.DestroyNow();
    ball.Object().DestroyNow();
    return height;
  };
  EXPECT_GT(bounce(Combine2D::Maximum), 1.2);
  EXPECT_LT(bounce(Combine2D::Multiply), 0.6) << "the floor does not bounce";
}

TEST_F(AFlatWorld, PushesForOneStep) {
  physics.SetRules({.Gravity = {0, 0}});
  RigidBody2D& ball = Ball("ball", {0, 0});
  ball.SetMass(2);
  ball.AddForce({100, 0});
  ball.AddForce({0, 300});
  EXPECT_EQ(ball.Velocity(), Vec2(0)) << "a force waits for the next step";
  world.Run(0.5);
  EXPECT_NEAR(ball.Velocity().x, 100 * Physics::StepTime / 2, 1e-3);
  EXPECT_NEAR(ball.Velocity().y, 300 * Physics::StepTime / 2, 1e-3);

  physics.SetRules({.Gravity = {0, -10}});
  ball.SetGravityScale(2);
  ball.SetVelocity({0, 0});
  ball.SetSpin(90);
  world.Run(0.5);
  EXPECT_NEAR(ball.Velocity().y, -10, 0.5);
  EXPECT_NEAR(ball.Object().Euler().z, 45, 3);

  ball.SetKinematic(true);
  ball.AddForce({100, 0});
  const Vec3 place = ball.Object().Position();
  world.Run(0.5);
  EXPECT_EQ(ball.Object().Position(), place);
  ball.SetKinematic(false);
  world.Run(0.5);
  EXPECT_NEAR(ball.Velocity().x, 0, 1e-3);
  EXPECT_LT(ball.Object().Position().y, place.y - 1) << "moving again, it falls";
}

TEST_F(AFlatWorld, MovesWhatStandsInTheWayOfAKinematicBody) {
  Make("floor", {0, -1}).Add<BoxCollider2D>().SetSize({40, 1});
  RigidBody2D &wall = Ball("wall", {-3, 0}), &ball = Ball("ball", {0, 0});
  wall.SetKinematic(true);
  for (int i = 0; i < 60; ++i) {
    wall.MoveTo({-3 + 0.1f * float(i), 0}, float(i));
    world.Frame(Physics::StepTime);
  }
  EXPECT_NEAR(wall.Object().Position().x, 2.9, 0.01);
  EXPECT_NEAR(wall.Object().Euler().z, 59, 0.1);
  EXPECT_GT(ball.Object().Position().x, 3.8);
}

TEST_F(AFlatWorld, TellsOnceOfATouchWhateverTheShapeIsMadeOf) {
  physics.SetRules({.Gravity = {0, 0}});
  SceneObject& bumper = Make("bumper", {0, 0});
  auto& capsule = bumper.Add<CapsuleCollider2D>();
  capsule.SetSize({4, 1});
  Listen(capsule);
  RigidBody2D& ball = Ball("ball", {0, 3});
  ball.SetVelocity({0, -5});
  world.RunUntil([&] { return !story.empty(); });
  EXPECT_NEAR(ball.Object().Position().y, 1, 0.11);
  capsule.SetSize({4, 1.02f});
  world.Run(0.2);
  EXPECT_THAT(story, ElementsAre("touched ball")) << "a new size alone is no new touch";
  capsule.SetSize({4, 0.5f});
  world.Run(0.2);
  ball.SetVelocity({0, -5});
  world.Run(0.5);
  EXPECT_THAT(story, ElementsAre("touched ball", "touched ball"));
  capsule.SetEnabled(false);
  ball.SetVelocity({0, -5});
  world.Run(1);
  EXPECT_LT(ball.Object().Position().y, -3) << "switched off, it is not there";
}

TEST_F(AFlatWorld, HasBodiesOfSeveralShapes) {
  Make("floor", {0, -1}).Add<BoxCollider2D>().SetSize({40, 2});
  RigidBody2D& dumbbell = Ball("left", {0, 3});
  Make("right", {4, 3}, &dumbbell.Object()).Add<CircleCollider2D>();
  dumbbell.Object().SetEuler({0, 0, 30});
  world.Run(4);
  EXPECT_NEAR(dumbbell.Object().Position().y, 0.5, 0.03);
  EXPECT_NEAR(dumbbell.Object().Child(0).Position().y, 0.5, 0.03);
  dumbbell.Object().Child(0).SetLocalPosition({0, 4, 0});
  EXPECT_EQ(Hits({0, 9}, 0, {0, -1}).substr(0, 5), "right") << "a shape may move on its body";
}

TEST_F(AFlatWorld, SortsByLayer) {
  const int layer = LayerNumber("Gate");
  SceneObject &gate = Make("gate", {0, 0}), &ball = Ball("ball", {0, 3}).Object();
  gate.Add<BoxCollider2D>().SetSize({4, 1});
  gate.SetLayer(layer);
  EXPECT_EQ(Hits({0, 9}, 0.2f, {0, -1}), "ball gate");
  EXPECT_EQ(Hits({0.6f, 9}, 0, {0, -1}), "gate");
  EXPECT_EQ(Hits({0.6f, 9}, 0.2f, {0, -1}), "ball gate") << "a circle is wider than a ray";
  EXPECT_EQ(Hits({0, 9}, 0.2f, {0, -1}, Layers({"Gate"})), "gate");
  Collider2D* found[4];
  EXPECT_EQ(physics.OverlapCircle({0, 1.5f}, 0.9f, AllLayers, found), 0u);
  EXPECT_EQ(physics.OverlapCircle({0, 1.5f}, 1.1f, AllLayers, found), 2u);
  physics.IgnoreLayers(0, layer);
  world.Run(1.5);
  EXPECT_LT(ball.Position().y, -2);
}

TEST_F(AFlatWorld, SurvivesListenersWhoDestroyWhatTheyTouch) {
  Listen(Make("floor", {0, -1}).Add<BoxCollider2D>());
  RigidBody2D& ball = Ball("ball", {0, 2});
  const Ref<SceneObject> object = &ball.Object();
  const Subscription touched = ball.Object().Get<Collider2D>()->Touched.Subscribe({this, [&](Collider2D& other) {
    other.Object().DestroyNow();
    object->DestroyNow();
  }});
  world.Run(2);
  EXPECT_FALSE(object);
  EXPECT_EQ(Hits({0, 9}, 1, {0, -1}), "");
}

TEST(AnOutline, IsCutIntoConvexPieces) {
  struct Case {
    const char* What;
    std::vector<Vec2> Outline;
    float Area;
  };
  std::vector<Vec2> circle;
  for (int i = 0; i < 24; ++i) circle.push_back({std::cos(float(i) * Pi / 12), std::sin(float(i) * Pi / 12)});
  for (const Case& c :
       {Case{"square with a corner twice", {{0, 0}, {1, 0}, {1, 0}, {1, 1}, {0, 1}}, 1}, Case{"circle", circle, 3.106f},
        Case{"arrow", {{0, 0}, {2, 1}, {0, 2}, {1, 1}}, 1},
        Case{"comb",
             {{0, 0}, {5, 0}, {5, 3}, {4, 3}, {4, 1}, {3, 1}, {3, 3}, {2, 3}, {2, 1}, {1, 1}, {1, 3}, {0, 3}},
             11},
        Case{"line", {{0, 0}, {1, 0}, {2, 0}}, 0}, Case{"nothing", {}, 0}}) {
    float area = 0;
    for (const auto& piece : ConvexPieces(c.Outline, 8)) {
      EXPECT_LE(piece.size(), 8u) << c.What;
      for (size_t i = 0, n = piece.size(); i < n; ++i) {
        const Vec2 a = piece[i], b = piece[(i + 1) % n], d = piece[(i + 2) % n];
        EXPECT_GE((b.x - a.x) * (d.y - a.y) - (b.y - a.y) * (d.x - a.x), -1e-4f) << c.What;
        area += (a.x * b.y - b.x * a.y) / 2;
      }
    }
    EXPECT_NEAR(area, c.Area, 0.01) << c.What;
  }
}
}  // namespace
