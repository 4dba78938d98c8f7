/*
 * Puts small components that report or throw into a world and checks the order of their hooks,
 * what a failing or self-destroying one does to its neighbours, and how places follow a parent.
 * Hooks pass lines to Say and the tests fetch them with Told, which also empties the story, so an
 * expectation lists just what came since the last fetch. Errors that a test provokes are announced
 * beforehand with ExpectError.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/scene/ComponentClass.h"
#include "engine/scene/RotationConstraint.h"
#include "tests/support/Story.h"
#include "tests/support/World.h"

using namespace engine;
using testing::ElementsAre;

namespace {
// Tells every hook, with the name of its object.
class Teller : public Component {
 public:
  void Created() override { Tell("created"); }
  void Enabled() override { Tell("enabled"); }
  void Started() override { Tell("started"); }
  void Update() override { Tell("update"); }
  void Disabled() override { Tell("disabled"); }
  void Destroyed() override { Tell("destroyed"); }
  void Tell(const char* what) { Say(Object().Name() + " " + what); }
};
COMPONENT(Teller);

class Early : public Component {
 public:
  void Update() override { Say("early"); }
};
// The -1 puts it before components registered without a number: its update leads the frame
// although its object is made last.
COMPONENT(Early, -1);

class Lifecycle : public testing::Test {
 protected:
  // The story outlives a single test, so lines left by an earlier one would show up here.
  void SetUp() override { story.clear(); }
  World world;
};

TEST_F(Lifecycle, HooksComeInOrderAndOnlyWhileActive) {
  SceneObject& parent = SceneObject::Create("parent");
  parent.SetActive(false);
  SceneObject& child = SceneObject::Create("child", &parent);
  child.Add<Teller>();
  // Added after the child's, yet the parent is told first: waking follows the tree and not the
  // order of adding.
  parent.Add<Teller>();
  EXPECT_THAT(Told(), ElementsAre()) << "nothing wakes below an inactive parent";
  parent.SetActive(true);
  EXPECT_THAT(Told(), ElementsAre("parent created", "parent enabled", "child created", "child enabled"));
  SceneObject::Create("late").Add<Early>();
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("parent started", "child started", "early", "parent update", "child update"));
  child.Get<Teller>()->SetEnabled(false);
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("child disabled", "early", "parent update"));
  // Destroy waits for the end of the frame. The child was disabled before, so it is not told so
  // again and adds just its destroyed line.
  parent.Destroy();
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("early", "parent update", "parent disabled", "parent destroyed", "child destroyed"))
      << "until the end of the frame it works in every way";
}

class Clumsy : public Component {
 public:
  void Created() override { Fail("created"); }
  void Enabled() override { Fail("enabled"); }
  void Started() override { Fail("started"); }
  void Update() override { Fail("update"); }
  void LateUpdate() override { Fail("late update"); }
  void Disabled() override { Fail("disabled"); }
  void Destroyed() override { Fail("destroyed"); }
  void Fail(const char* where) { throw std::runtime_error(where); }
};
COMPONENT(Clumsy);

TEST_F(Lifecycle, AHookThatFailsStopsNobody) {
  // The colon keeps "update" apart from the end of "late update".
  for (const char* hook : {"created", "enabled", "started", "update", "late update", "disabled", "destroyed"})
    world.ExpectError(std::string(": ") + hook);
  SceneObject& object = SceneObject::Create("both");
  object.Add<Clumsy>();
  // Shares the object with Clumsy, so a throw that cut a round of hooks short would cost it a
  // line.
  object.Add<Teller>();
  world.Frame();
  object.DestroyNow();
  EXPECT_THAT(Told(), ElementsAre("both created", "both enabled", "both started", "both update", "both disabled",
                                  "both destroyed"));
}

// When it is disabled, it takes a child out of the tree and adds another one.
class Nest : public Component {
 public:
  void Disabled() override {
    Object().Find("egg")->SetParent(nullptr);
    SceneObject::Create("feather", &Object()).Add<Teller>();
  }
};
COMPONENT(Nest);

TEST_F(Lifecycle, HooksMayChangeTheTreeThatGoes) {
  SceneObject& nest = SceneObject::Create("nest");
  nest.Add<Nest>();
  const Ref<Teller> egg = &SceneObject::Create("egg", &nest).Add<Teller>();
  Told();
  // The egg leaves during the hook and is told nothing. The feather arrives in a dying tree and
  // still gets its hooks in pairs, so what Created and Enabled set up can be undone.
  nest.DestroyNow();
  EXPECT_THAT(Told(), ElementsAre("feather created", "feather enabled", "feather disabled", "feather destroyed"));
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("egg started", "egg update"));
  EXPECT_TRUE(egg);
}

class Reckless : public Component {
 public:
  void Update() override {
    // The component must outlive its own hook: after this call it still writes to a member and
    // throws.
    Object().DestroyNow();
    _name = "still my memory";
    Say(_name);
    throw std::runtime_error("and it fails, too");
  }
  std::string _name;
};
COMPONENT(Reckless);

TEST_F(Lifecycle, WhoDestroysItselfAndFailsHarmsNobody) {
  const Ref<Reckless> reckless = &SceneObject::Create("reckless").Add<Reckless>();
  SceneObject::Create("next").Add<Teller>();
  Told();
  world.ExpectError("and it fails, too");
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("next started", "still my memory", "next update"));
  EXPECT_FALSE(reckless);
  EXPECT_THROW(reckless->Object(), Gone);
}

TEST_F(Lifecycle, WorkersCannotTouchTheScene) {
  // The check stands inside the thread because an exception that left it would end the whole
  // program. The join makes sure that the thread is done before the root is searched.
  std::thread([] { EXPECT_THROW(SceneObject::Create("stray"), std::logic_error); }).join();
  EXPECT_FALSE(world.Root().Find("stray"));
}

TEST_F(Lifecycle, PlacesFollowTheirParents) {
  SceneObject& parent = SceneObject::Create("parent");
  SceneObject& child = SceneObject::Create("child");
  child.SetPosition({3, 0, 0});
  parent.SetPosition({1, 0, 0});
  parent.SetLocalScale(2);
  parent.SetLocalEuler({0, 90, 0});
  child.SetParent(&parent);
  EXPECT_NEAR(child.Position().x, 3, 1e-5) << "a new parent leaves the place in the world as it is";
  // The child is 2 away along x. Halved by the scale and seen from a parent turned by 90 degrees,
  // that is 1 along z.
  EXPECT_NEAR(child.LocalPosition().z, 1, 1e-5);
  const unsigned before = child.Version();
  EXPECT_EQ(child.Version(), before);
  parent.SetPosition({1, 5, 0});
  EXPECT_NE(child.Version(), before);
  EXPECT_NEAR(child.Position().y, 5, 1e-5);
  SceneObject& eye = SceneObject::Create("eye");
  eye.SetLocalEuler({0, 30, 0});
  child.Add<RotationConstraint>().AddSource(eye);
  world.Frame();
  EXPECT_NEAR(child.Euler().y, 30, 1e-3) << "whatever its parent does";
  const Vec3 angles{20, 130, 250};
  EXPECT_LT(glm::length(ToEuler(FromEuler(angles)) - angles), 1e-3);
}
}  // namespace
