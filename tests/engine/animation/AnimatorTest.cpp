/*
 * Plays animations written as JSON and checks what they do to a small scene. Tracks change the
 * objects below the animator, events call operations of a component on its object, and transitions
 * lead from state to state as triggers, numbers and flags allow. The operations note their calls
 * with Say, and Told gives what was noted since it was last asked. Run and Frame let time pass for
 * the whole world, while Advance moves a single animator, and Advance(0) takes a transition
 * without any time passing.
 */
#include "engine/animation/Animator.h"

#include <gmock/gmock.h>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Operations.h"
#include "tests/support/Story.h"
#include "tests/support/World.h"

using namespace engine;
using testing::ElementsAre;

namespace {
class Chest : public Component {
 public:
  void Sparkle() { Say("sparkle"); }
  void PlayAudio(int index) { Say("audio " + std::to_string(index)); }
  // Destroys the object in the middle of an event, and with it the animator that is just telling
  // the event.
  void Close() { Object().DestroyNow(); }
};
COMPONENT(Chest);
// Makes the method known by its name, so that "Call" in an animation can find it. "Number" becomes
// the argument where the method takes one.
OPERATION(Chest, Sparkle);
OPERATION(Chest, PlayAudio);
OPERATION(Chest, Close);

// A key is a time and a value. A track names the path from the animator's object and then the
// property, so ".scale" means the chest itself. Without "Length" a clip lasts until its last key.
// A transition without "From" is not bound to one state, and one without "When" is taken at the
// end of the clip.
constexpr auto ChestAnimations = R"({
  "Start": "Idle",
  "States": {
    "Idle": {"Clip": {"Loops": true, "Tracks": {"Lid.at.y": [[0, 1], [1, 3], [2, 1]]},
                      "Events": [{"At": 1, "Call": "PlayAudio", "Number": 7}]}},
    "Open": {"Clip": {"Tracks": {
                        "Lid.turn.z": [[0, 0], [1, 90]],
                        "Lid.colour": [[0, "#FFFFFF"], [1, "#FF0000"]], "Lid.alpha": [[0, 1], [1, 0]],
                        "Lid/Light.active": [[0, false], [0.5, true]], ".scale": [[0, 1], [1, 2]]},
                      "Events": [{"At": 0, "Call": "Sparkle"}, {"At": 1, "Call": "PlayAudio", "Number": 3}]}},
    "Gone": {"Clip": {"Length": 0.5, "Events": [{"At": 0, "Call": "Close"}]}},
    "High": {"Clip": {"Length": 1, "Tracks": {"Lid.at": [[0, [0, 11, 0]]]}}}},
  "Transitions": [
    {"From": "Idle", "To": "Open", "When": ["Open", "Keys > 1", "!Locked"]},
    {"From": "Open", "To": "Idle"},
    {"To": "High", "When": ["Rise"], "Blend": 1},
    {"To": "Gone", "When": ["Leave"]}],
  "Layers": [{"Name": "Shine", "States": {"Shine": {"Clip": {"Tracks": {"Lid/Light.at.x": [[0, 5]]}}}}}]})";

class AnAnimator : public testing::Test {
 protected:
  void SetUp() override {
    story.clear();
    // Off at first, so that the track of Open has something to switch on.
    light.SetActive(false);
    chest.Add<Chest>();
    animator.SetController(Resources::Instance().Load<AnimatorController>("Animations/Chest"));
  }

  World world{{{"Animations/Chest.json", ChestAnimations}}};
  // The objects are made in this order because each is the parent of the next, which gives the
  // paths "Lid" and "Lid/Light".
  SceneObject& chest = SceneObject::Create("chest");
  SceneObject& lid = SceneObject::Create("Lid", &chest);
  SceneObject& light = SceneObject::Create("Light", &lid);
  SpriteRenderer& picture = lid.Add<SpriteRenderer>();
  Animator& animator = chest.Add<Animator>();
};

TEST_F(AnAnimator, PlaysItsStatesAndTellsItsEvents) {
  world.Run(1.25);
  // The lid is a quarter of the way from 3 down to 1. The way is eased: 3 * 0.25² - 2 * 0.25³ =
  // 0.15625.
  EXPECT_NEAR(lid.LocalPosition().y, 3 - 2 * 0.15625, 0.01);
  EXPECT_THAT(Told(), ElementsAre("audio 7"));
  // The path "Lid" no longer leads to it from the chest. The animator must go on with the object
  // it has found before.
  lid.SetParent(&world.Root(), false);
  animator.Play("Open");
  world.Frame();
  EXPECT_EQ(animator.Current().Name, "Open");
  EXPECT_THAT(Told(), ElementsAre("sparkle"));
  world.Run(0.6);
  EXPECT_TRUE(light.IsActive());
  // After 0.6 of the second the eased share is 0.648, so the lid has turned by about 58 degrees,
  // and green and alpha are down to about 0.35.
  EXPECT_GT(lid.LocalEuler().z, 45) << "though it hangs elsewhere now";
  EXPECT_LT(picture.Colour().G, 0.5);
  EXPECT_LT(picture.Alpha(), 0.5);
  world.Run(0.4);
  EXPECT_NEAR(lid.LocalEuler().z, 90, 0.01);
  EXPECT_EQ(chest.LocalScale(), Vec3(2));
  EXPECT_THAT(Told(), ElementsAre("audio 3"));
  EXPECT_EQ(animator.Current().Name, "Idle") << "a way without conditions leads on from the end";
}

TEST_F(AnAnimator, TakesAWayWhenAllItAsksForIsThere) {
  animator.SetTrigger("Open");
  animator.SetInt("Keys", 2);
  animator.SetBool("Locked", true);
  // Two keys are enough for "Keys > 1", but the lock still forbids the way. The trigger must wait
  // and not be lost.
  world.Frame();
  EXPECT_TRUE(animator.IsTriggerSet("Open")) << "until it is used";
  animator.SetBool("Locked", false);
  animator.Advance(0);
  EXPECT_FALSE(animator.IsTriggerSet("Open"));
  EXPECT_EQ(animator.Current().Name, "Open");
  EXPECT_EQ(animator.Current().Length, 1);
}

TEST_F(AnAnimator, BlendsFromWhatItFinds) {
  lid.SetLocalPosition({4, 1, 0});
  animator.SetTrigger("Rise");
  animator.Advance(0);
  // While it blends, the old state stays the current one and the new one is the next.
  EXPECT_EQ(animator.Current().Name, "Idle");
  ASSERT_TRUE(animator.Next());
  EXPECT_EQ(animator.Next()->Name, "High");
  animator.Advance(0.5f);
  // Halfway between (4, 1, 0) and (0, 11, 0). Had Idle gone on meanwhile, its y would be 2 by now
  // and the middle 6.5.
  EXPECT_EQ(lid.LocalPosition(), Vec3(2, 6, 0));
  animator.Advance(0.5f);
  EXPECT_EQ(lid.LocalPosition(), Vec3(0, 11, 0));
  EXPECT_EQ(animator.Current().Name, "High");
  EXPECT_FALSE(animator.Next());
  // The clip of High lasts one second and has run since the blend began, so both end together.
  lid.SetLocalPosition({0, 0, 0});
  world.Frame();
  EXPECT_EQ(lid.LocalPosition().y, 0) << "what has ended writes no more";
}

TEST_F(AnAnimator, StopsAndBeginsAnew) {
  // Starts layer 0 at the end of Open. The pose there is shown, but the events at 0 and 1 are
  // passed over.
  animator.Play("Open", 0, 1);
  animator.SetSpeed(0);
  world.Run(0.5);
  EXPECT_EQ(chest.LocalScale(), Vec3(2));
  EXPECT_THAT(Told(), ElementsAre()) << "a jump to the end tells nothing";
  animator.SetSpeed(1);
  animator.Play("Open");
  world.Run(0.5);
  animator.SetEnabled(false);
  const Vec3 scale = chest.LocalScale();
  world.Run(0.5);
  EXPECT_EQ(chest.LocalScale(), scale);
  animator.SetEnabled(true);
  // Switching the animator off only halts it. Switching its object off and on, as below, sends it
  // back to the start state.
  EXPECT_EQ(animator.Current().Name, "Open");
  chest.SetActive(false);
  chest.SetActive(true);
  EXPECT_EQ(animator.Current().Name, "Idle");
}

TEST_F(AnAnimator, LayersModesAndMistakes) {
  ASSERT_EQ(animator.LayerIndex("Shine"), 1);
  EXPECT_EQ(animator.LayerIndex("Shade"), -1);
  animator.Play("Shine", 1);
  // An unknown state or trigger changes nothing, so the first layer is still in Idle below.
  animator.Play("Nothing");
  animator.SetTrigger("Nothing");
  animator.SetMode(AnimatorMode::PhysicsStep);
  // In this mode the animator moves with the steps of the physics. After 0.019 seconds none is
  // due, and the next millisecond completes one of 0.02.
  world.Frame(0.019);
  EXPECT_EQ(light.LocalPosition().x, 0);
  world.Frame(0.001);
  EXPECT_EQ(light.LocalPosition().x, 5);
  EXPECT_EQ(animator.Current().Name, "Idle");
  // Becomes empty when the animator is destroyed. The event at 0 of Gone does that while Advance
  // is still running, so Advance has to get out without touching the animator again.
  const Ref<Animator> self = &animator;
  animator.SetTrigger("Leave");
  animator.Advance(0);
  EXPECT_FALSE(self) << "an event may destroy the animator";
}

TEST(Animators, MoveOnOnceInEachFrameWhomeverTheySwitch) {
  World world({{"Animations/Curtain.json", R"({"Start": "Rise", "States": {"Rise": {"Clip": {"Length": 1, "Tracks": {
                  "Left.active": [[0, false]], "Right.active": [[0, false]], "Stage.active": [[0, true]]}}}}})"},
               {"Animations/Band.json", R"({"Start": "Play", "States": {"Play": {"Clip": {"Length": 1}}}})"}});
  SceneObject& curtain = SceneObject::Create("Curtain");
  auto& rising = curtain.Add<Animator>();
  for (const char* side : {"Left", "Right"}) SceneObject::Create(side, &curtain).Add<Animator>();
  SceneObject& stage = SceneObject::Create("Stage", &curtain);
  stage.SetActive(false);
  stage.Add<Animator>();
  auto& band = SceneObject::Create("Band").Add<Animator>();
  rising.SetController(Resources::Instance().Load<AnimatorController>("Animations/Curtain"));
  band.SetController(Resources::Instance().Load<AnimatorController>("Animations/Band"));
  world.Frame(0.1);
  EXPECT_TRUE(stage.IsActive());
  // In this frame the curtain switches two animators off and one on while the animators take their
  // turns. The band must still get its turn once: left out it would stand at 0, and moved twice at
  // 0.2.
  EXPECT_NEAR(band.Current().At, 0.1, 1e-4);
}

TEST(AnimationFile, NamesWhatIsWrongWithIt) {
  World world({{"Animations/Odd.json",
                R"({"Tracks": {"Lid": [[0, 1]], "Lid.size": [[0, 1]], "Lid.at.w": [[0, 1]], "Lid.at.x": [[0, 1]]}})"}});
  world.ExpectError("Lid.size");
  const auto clip = Resources::Instance().Load<AnimationClip>("Animations/Odd");
  ASSERT_TRUE(clip);
  // One track has no property, one an unknown property and one an unknown axis. Only "Lid.at.x" is
  // left, and the mistakes do not cost the whole clip.
  EXPECT_EQ(clip->Tracks.size(), 1u);
}

TEST(AnimationFile, StopsNobodyWhereItIsDamaged) {
  // Doubled braces are plain ones for fmt. The two single pairs take the speed and the length.
  constexpr auto loop = R"({{"Start": "A", "States": {{"A": {{"Speed": {}, "Clip": {{"Loops": true, "Length": {},
                              "Events": [{{"At": 0, "Call": "Sparkle"}}]}}}}}}}})";
  // The first case has no state at all, so the name stays empty. In the other two, 0.2 seconds
  // hold about 2e29 rounds with an event in each, and Run must come back all the same.
  const std::pair<std::string, std::string> cases[] = {
      {R"({"Transitions": [{"To": "a missing state", "ExitAt": 0}]})", ""},
      {fmt::format(loop, "1", "1e-30"), "A"},
      {fmt::format(loop, "1e30", "1"), "A"}};
  for (const auto& [damaged, state] : cases) {
    // A world for each case, since the damaged files share one name.
    World world({{"Animations/Damaged.json", damaged}});
    auto& animator = SceneObject::Create("A").Add<Animator>();
    animator.SetController(Resources::Instance().Load<AnimatorController>("Animations/Damaged"));
    world.Run(0.2);
    EXPECT_EQ(animator.Current().Name, state);
  }
}
}  // namespace
