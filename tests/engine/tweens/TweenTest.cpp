/*
 * Runs tweens and sequences against one object and checks values, callbacks and the moment they
 * end, then tests easing functions and curves on their own. Callbacks made by Say write into the
 * story, which Told hands over and empties. Time passes either through world.Run and world.Frame,
 * which run whole frames, or through Tweens::Step, which moves the tweens alone by an exact
 * amount.
 */
#include <gmock/gmock.h>

#include "engine/scene/ComponentClass.h"
#include "engine/tweens/Tweens.h"
#include "tests/support/World.h"

using namespace engine;
using testing::ElementsAre;

namespace {
class ATween : public testing::Test {
 public:
  // Writes a line when it is called.
  Callback<> Say(std::string line) {
    // Bound to the root and not to the thing, so that lines still arrive after the thing is
    // destroyed.
    return {&world.Root(), [this, line] { story.push_back(line); }};
  }
  std::vector<std::string> Told() { return std::exchange(story, {}); }
  // Changes nothing and just takes time.
  Tween Wait(float seconds) {
    return Tween::To(&thing, [] { return 0.f; }, [](float) {}, 1, seconds);
  }
  float X() const { return thing.LocalPosition().x; }

  World world;
  SceneObject& thing = SceneObject::Create("thing");
  std::vector<std::string> story;
};

TEST_F(ATween, StartsFromWhatItFindsAndEndsInTime) {
  const Tween move = Tween::MoveLocalTo(thing, {2, 0, 0}, 0.5f)
                         .SetEase(Ease::Linear)
                         .OnStart(Say("start"))
                         .OnComplete(Say("complete"))
                         .OnKill(Say("kill"));
  // Moved after the tween was made but before its first step, so it starts from 1: half the way to
  // 2 is 1.5.
  thing.SetLocalPosition({1, 0, 0});
  world.Run(0.25);
  EXPECT_NEAR(X(), 1.5, 1e-3);
  EXPECT_THAT(Told(), ElementsAre("start"));
  world.Run(0.25);
  EXPECT_EQ(X(), 2);
  EXPECT_FALSE(move.IsActive());
  EXPECT_THAT(Told(), ElementsAre("complete", "kill"));
  move.Restart();
  world.Run(0.1);
  EXPECT_EQ(X(), 2) << "a handle of something that has ended does nothing";
}

TEST_F(ATween, EndsWithItsTarget) {
  Tween::ScaleTo(thing, 2, 1).OnComplete(Say("never")).OnKill(Say("kill"));
  Tween::MoveTo(thing, Axis::Y, 2, 1).OnKill(Say("killed by name"));
  thing.SetActive(false);
  world.Run(0.5);
  EXPECT_GT(thing.LocalScale().x, 1) << "goes on while the target is switched off";
  Tweens::Instance().KillAll(thing);
  EXPECT_THAT(Told(), ElementsAre("kill", "killed by name"));
  // Destroying the target ends just this part. The sequence keeps its time, 1 + 0.1 seconds, and
  // so makes its call within the 1.2 that follow.
  Sequence::Create().Append(Tween::ScaleTo(thing, 2, 1).OnKill(Say("part"))).Interval(0.1f).Call(Say("goes on"));
  thing.DestroyNow();
  world.Run(1.2);
  EXPECT_THAT(Told(), ElementsAre("part", "goes on"));
}

// One long frame and many short ones tell the same story.
TEST_F(ATween, SequenceTellsItsMomentsInOrderOfTime) {
  // A step of 5 seconds passes over the whole sequence at once.
  for (const double frame : {5.0, 1.0 / 60}) {
    thing.SetLocalPosition({0, 0, 0});
    const Sequence inner = Sequence::Create().Interval(0.2f).Call(Say("inner 0.5")).Interval(0.2f);
    // The appended moves take 0 to 0.4 and 0.4 to 0.8. Join starts together with the move before
    // it, at 0.4, and ends at 0.5. The inner sequence starts at 0.3, so its call comes at 0.3 +
    // 0.2 = 0.5 and its end at 0.7. The two calls at 0.1 keep the order in which they were added.
    const Sequence all =
        Sequence::Create()
            .Append(Tween::MoveLocalTo(thing, Axis::X, 1, 0.4f).OnComplete(Say("moved 0.4")))
            .Call(Say("call 0.4"))
            .Append(Tween::MoveLocalTo(thing, Axis::X, 1, 0.4f).SetRelative().OnComplete(Say("moved 0.8")))
            .Join(Wait(0.1f).OnStart(Say("joined 0.4")).OnComplete(Say("joined 0.5")))
            .CallAt(0.1f, Say("call 0.1"))
            .Insert(0.3f, inner.OnComplete(Say("inner 0.7")))
            .CallAt(0.1f, Say("second 0.1"))
            .OnStart(Say("start"))
            .OnComplete(Say("complete"))
            .OnKill(Say("kill"));
    // What is joined or inserted ends before 0.8 and adds nothing to the length.
    EXPECT_NEAR(all.Duration(), 0.8, 1e-5);
    for (int i = 0; all.IsActive() && i < 60; ++i) Tweens::Instance().Step(float(frame));
    EXPECT_NEAR(X(), 2, 1e-5) << "the second move adds to what the first one left";
    EXPECT_THAT(Told(), ElementsAre("start", "call 0.1", "second 0.1", "moved 0.4", "call 0.4", "joined 0.4",
                                    "inner 0.5", "joined 0.5", "inner 0.7", "moved 0.8", "complete", "kill"));
  }
}

TEST_F(ATween, Loops) {
  const auto places = [&](Sequence sequence) {
    std::vector<float> all;
    for (int i = 0; i < 8 && sequence.IsActive(); ++i) {
      Tweens::Instance().Step(0.5f);
      all.push_back(X());
    }
    // Each run must start from 0 again, as the expected places count from there.
    thing.SetLocalPosition(Vec3(0));
    return all;
  };
  const auto there = [&] {
    return Sequence::Create()
        .Append(Tween::MoveLocalTo(thing, {1, 0, 0}, 1).SetEase(Ease::Linear))
        .Append(Tween::MoveLocalTo(thing, {3, 0, 0}, 1).SetEase(Ease::Linear))
        .Call(Say("there"));
  };
  EXPECT_THAT(places(there().SetLoops(2)), ElementsAre(0.5, 1, 2, 3, 0.5, 1, 2, 3));
  EXPECT_THAT(Told(), ElementsAre("there", "there"));
  // The second loop runs backwards through the same places, and the call is not repeated on the
  // way back.
  EXPECT_THAT(places(there().SetLoops(2, Loop::ThereAndBack)), ElementsAre(0.5, 1, 2, 3, 2, 1, 0.5, 0));
  EXPECT_THAT(Told(), ElementsAre("there"));
  const Sequence endless = there().SetLoops(-1).SetTimeScale(2).OnComplete(Say("complete"));
  // At double speed this is 3.5 seconds: one loop of 2 and 1.5 of the next. The last 0.25 count as
  // 0.5 and finish that loop, where StopAfterLoop lets the endless sequence complete.
  Tweens::Instance().Step(1.75f);
  endless.StopAfterLoop();
  Tweens::Instance().Step(0.25f);
  EXPECT_FALSE(endless.IsActive());
  EXPECT_THAT(Told(), ElementsAre("there", "there", "complete"));
}

TEST_F(ATween, MayBeEndedFromInsideItsOwnCallbacks) {
  Sequence sequence;
  const auto make = [&](std::function<void()> inside) {
    sequence = Sequence::Create()
                   .Append(Tween::MoveLocalTo(thing, {1, 0, 0}, 1).OnComplete(Say("moved")))
                   .CallAt(0.5f, {&world.Root(), inside})
                   .CallAt(0.8f, Say("0.8"))
                   .OnComplete(Say("complete"))
                   .OnKill(Say("kill"));
    Tweens::Instance().Step(2);
    EXPECT_FALSE(sequence.IsActive());
  };
  make([&] {
    // Complete plays the remaining moments before it returns, which is why "after" comes last
    // although it is said in the callback at 0.5.
    sequence.Complete();
    Say("after")();
  });
  EXPECT_THAT(Told(), ElementsAre("0.8", "moved", "complete", "kill", "after"));
  EXPECT_EQ(X(), 1);
  make([&] { sequence.Kill(); });
  EXPECT_THAT(Told(), ElementsAre("kill"));
  // The move ends with its target and does not say "moved", but the sequence goes on. The one made
  // in here does not play within the same step; its line comes with the next frame.
  make([&] {
    thing.DestroyNow();
    Sequence::Create().Call(Say("new one"));
  });
  EXPECT_THAT(Told(), ElementsAre("0.8", "complete", "kill"));
  Tween::To(&world.Root(), [] { return 0.f; }, [](float) { throw std::runtime_error("no such place"); }, 1, 1)
      .OnKill(Say("failed"));
  world.ExpectError("no such place");
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("new one", "failed"));
}

TEST_F(ATween, KeptOnesPlayAgain) {
  const Tween pulse = Tween::ScaleTo(thing, 2, 0.1f).SetLoops(2, Loop::ThereAndBack).Keep().OnComplete(Say("over"));
  // Keeps it from playing before the first Restart.
  pulse.Pause();
  world.Run(0.5);
  for (int i = 0; i < 2; ++i) {
    pulse.Restart();
    // One loop, exactly up to the turning point; the way back is still to come, so nothing is over
    // yet.
    world.Run(0.1);
    EXPECT_EQ(thing.LocalScale(), Vec3(2));
    EXPECT_THAT(Told(), ElementsAre());
    world.Run(0.5);
    EXPECT_EQ(thing.LocalScale(), Vec3(1));
    EXPECT_THAT(Told(), ElementsAre("over"));
  }
  EXPECT_TRUE(pulse.IsActive());
  EXPECT_FALSE(pulse.IsPlaying());
}

TEST_F(ATween, IsAwaitedInItsPhase) {
  // The fixture is passed as a parameter and not captured: a coroutine keeps copies of its
  // parameters, whereas captures would die with this temporary lambda at the first wait.
  Routines::Instance().Start([](ATween* self) -> Routine {
    const Tween wait = self->Wait(0.1f);
    co_await wait;
    self->Say(std::to_string(Clock::Instance().FrameNumber()))();
    co_await wait;
    self->Wait(0.1f).Kill();
    co_await Tween();
    self->Say(std::to_string(Clock::Instance().FrameNumber()))();
  }(this));
  world.Run(0.2);
  EXPECT_THAT(Told(), ElementsAre("6", "6")) << "what is over already costs no frame";
}

struct WayCase {
  const char* Name;
  std::function<Tween(SceneObject&)> Make;
  Vec3 Half, End;  // places, or angles of turns
};
class Ways : public ATween, public testing::WithParamInterface<WayCase> {};

TEST_P(Ways, LeadWhereTheyShould) {
  const auto [name, make, half, end] = GetParam();
  // The name of a case decides whether angles or places are compared, so a case that turns needs
  // "Turn" in its name.
  const bool turns = std::string(name).find("Turn") != std::string::npos;
  const auto state = [&] { return turns ? thing.LocalEuler() : thing.LocalPosition(); };
  make(thing).SetEase(Ease::Linear);
  Tweens::Instance().Step(0.5f);
  EXPECT_LT(glm::length(state() - half), 1e-3) << state().x << " " << state().y << " " << state().z;
  Tweens::Instance().Step(0.5f);
  EXPECT_LT(glm::length(state() - end), 1e-3) << state().x << " " << state().y << " " << state().z;
}
// Follow goes by length: the path is 3 + 1 long, so half of it is 2 along the first leg. From 0 to
// 300 degrees the short way leads back over 330. A turn by 720 passes 360 at half time, which
// reads as 0. The axis of TurnAbout has length 2, yet this does not change the angle.
INSTANTIATE_TEST_SUITE_P(
    , Ways,
    testing::Values(
        WayCase{"Follow",
                [](auto& o) { return Tween::Follow(o, {{0, 0, 0}, {3, 0, 0}, {3, 1, 0}}, 1); },
                {2, 0, 0},
                {3, 1, 0}},
        WayCase{"TurnTheShortWay",
                [](auto& o) { return Tween::TurnTo(o, FromEuler({0, 300, 0}), 1); },
                {0, 330, 0},
                {0, 300, 0}},
        WayCase{"TurnRound", [](auto& o) { return Tween::TurnBy(o, {0, 720, 0}, 1); }, {0, 0, 0}, {0, 0, 0}},
        WayCase{"TurnAbout", [](auto& o) { return Tween::TurnAbout(o, {0, 0, 2}, 60, 1); }, {0, 0, 30}, {0, 0, 60}}),
    [](auto& info) { return info.param.Name; });

TEST_F(ATween, ShakeEndsWhereItBegan) {
  thing.SetLocalPosition({1, 2, 3});
  Tween::Shake(thing, {.Strength = {0.5f, 0.1f, 0}}, 0.5f);
  float farthest = 0;
  for (int i = 0; i < 30; ++i) {
    world.Frame();
    const Vec3 off = glm::abs(thing.LocalPosition() - Vec3(1, 2, 3));
    // Proves that it shakes at all, as the other checks would also pass for an object at rest.
    farthest = std::max(farthest, off.x);
    EXPECT_LE(off.y, 0.1001);
    EXPECT_EQ(off.z, 0);
  }
  EXPECT_GT(farthest, 0.2);
  EXPECT_EQ(thing.LocalPosition(), Vec3(1, 2, 3));
}

TEST(Eases, StartAtZeroAndEndAtOne) {
  for (int i = 0; i < int(std::size(EnumNames<Ease>::Names)); ++i) {
    const auto name = EnumNames<Ease>::Names[i];
    const auto at = [&](float t) { return Eased(Ease(i), t); };
    EXPECT_NEAR(at(0.0001f), 0, 0.02) << name;
    EXPECT_NEAR(at(0.9999f), 1, 0.02) << name;
    if (name.starts_with("InOut")) EXPECT_NEAR(at(0.5f), 0.5, 1e-4) << name;
    // These pass through the middle, so they are neither slow nor fast at first; for the others In
    // lies below a half at half time and Out above.
    if (name.starts_with("InOut") || name == "Linear") continue;
    EXPECT_EQ(at(0.5f) < 0.5f, name.starts_with("In")) << name;
  }
  // 1 - 0.75 * 0.75 = 0.4375.
  EXPECT_NEAR(Eased(Ease::OutQuad, 0.25f), 0.4375, 1e-6);
  EXPECT_GT(Eased(Ease::OutBack, 0.6f, 3), Eased(Ease::OutBack, 0.6f));
}

TEST(Curves, MeetTheirKeysAndHoldTheirEnds) {
  World world({{"Curves/Rise.json", "[[0, 1, 0, 0], [2, 3, 0, 2], [3, 5, 2, 0]]"}, {"Curves/Broken.json", "[[1]]"}});
  const auto rise = Resources::Instance().Load<Curve>("Curves/Rise");
  ASSERT_TRUE(rise);
  const std::pair<float, float> points[] = {{-1, 1}, {0, 1}, {1, 2}, {2, 3}, {2.5f, 4}, {3, 5}, {9, 5}};
  // A key holds time, value, and the slopes before and after it. Flat slopes at 0 and 2 give the
  // mean 2 at time 1; from 2 to 3 both slopes are 2, a straight line through 4. Outside the keys
  // the nearest end value holds.
  for (const auto& [time, value] : points) EXPECT_NEAR(rise->At(time), value, 1e-5) << time;
  world.ExpectError("a key of a curve should hold 2 or 4 numbers");
  // A broken curve still loads and gives 0, so its users need no check for null.
  EXPECT_EQ(Resources::Instance().Load<Curve>("Curves/Broken")->At(1), 0);
}
}  // namespace
