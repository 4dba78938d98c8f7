#include <gmock/gmock.h>

#include "engine/scene/ComponentClass.h"
#include "tests/support/Story.h"
#include "tests/support/World.h"

using namespace engine;
using testing::ElementsAre;

namespace {
class Actor : public Component {
 public:
  struct Tie {  // a local whose destructor still uses the owner
    Actor* Of;
    ~Tie() { Say("released " + Of->Title); }
  };
  Routine Show(std::string by) {
    Tie tie{this};
    Say("show " + by);
    co_await Fade(0);
    Say("faded");
    co_await Seconds(1);
    Say("shown");
  }
  Routine Fade(int frames) {
    for (int i = 0; i < frames; ++i) co_await NextFrame();
  }
  Routine DestroySelf() {
    co_await NextFrame();
    Object().DestroyNow();
    Say("still here");
    co_await NextFrame();
    Say("never");
  }
  Routine Fail(std::string why) {
    co_await NextFrame();
    throw std::runtime_error(why);
  }
  std::string Title = "actor";
};
COMPONENT(Actor);

class Watcher : public Component {
 public:
  Routine Watch(Ref<Actor> actor) {
    Say("watch");
    try {
      co_await actor->Show("watcher");
      Say("never");
    } catch (const RoutineStopped&) {
      Say("heard");
    }
    co_await NextFrame();
    Say("goes on");
  }
};
COMPONENT(Watcher);

class ARoutine : public testing::Test {
 protected:
  void SetUp() override { story.clear(); }
  World world;
  SceneObject& stage = SceneObject::Create("stage");
  Ref<Actor> actor = &stage.Add<Actor>();
};

TEST_F(ARoutine, FirstStepRunsInsideTheCall) {
  RoutineHandle show = actor->Start(actor->Show("me"));
  EXPECT_THAT(Told(), ElementsAre("show me", "faded")) << "a nested one that ends in its first step costs no frame";
  world.Run(0.9);
  EXPECT_TRUE(show.IsRunning());
  world.Run(0.2);
  EXPECT_FALSE(show.IsRunning());
  EXPECT_THAT(Told(), ElementsAre("shown", "released actor"));
}

TEST_F(ARoutine, EndWithTheirOwnerAndTellWhoWaits) {
  Watcher& watcher = SceneObject::Create("watcher").Add<Watcher>();
  watcher.Start(watcher.Watch(actor));
  world.Frame();
  Told();
  stage.DestroyNow();
  EXPECT_THAT(Told(), ElementsAre("released actor"));
  world.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("heard", "goes on"));
}

TEST_F(ARoutine, StopWhenTheObjectIsSwitchedOffOrFromInside) {
  actor->Start(actor->Show("a"));
  stage.SetActive(false);
  EXPECT_THAT(Told(), ElementsAre("show a", "faded", "released actor"));
  stage.SetActive(true);
  actor->Start(actor->DestroySelf());
  world.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("still here"));
}

TEST_F(ARoutine, RulesHearHowItEnded) {
  const auto run = [&](Routine routine) {
    return Routines::Instance().Start(
        std::move(routine),
        {.Owner = {}, .Ended = [](RoutineEnd end, const std::string& why) { Say(std::to_string(int(end)) + why); }});
  };
  world.ExpectError("tripped");
  world.ExpectError("routine");
  run(actor->Fail("tripped"));
  run(actor->Fail(""));
  run(actor->Fade(1));
  run(actor->Fade(5)).Stop();
  world.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("2", "1tripped", "1", "0"));
}

// Starts routines at its end, like a lock that wakes others when it is released.
struct Waker {
  ~Waker() {
    for (int i = 0; i < 20; ++i) Routines::Instance().Start([]() -> Routine { co_await NextFrame(); }());
  }
};
TEST_F(ARoutine, LetsGoOfWhatItsRulesHold) {
  const auto start = [](Routine routine) {
    const auto lock = std::make_shared<Waker>();
    Routines::Instance().Start(std::move(routine), {.Ended = [lock](RoutineEnd, const std::string&) { Say("end"); }});
  };
  start(actor->Fade(0));
  start(actor->Fade(1));
  start(actor->Fade(1));
  world.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("end", "end", "end"));
}

TEST_F(ARoutine, NothingBeginsForWhoIsGone) {
  Actor& gone = *actor;
  stage.DestroyNow();  // its own code may still run, until the frame ends
  EXPECT_FALSE(Ref<Actor>(&gone));
  EXPECT_ANY_THROW(stage.SetParent(&world.Root()));
  const Callback<> callback{&gone, [] { Say("never"); }};
  gone.Start(gone.Show("never"));
  gone.Start([]() -> Routine {
    Say("never");
    co_return;
  }());
  world.Frame();
  callback();
  EXPECT_THAT(Told(), ElementsAre());
}

TEST_F(ARoutine, WaitsEndInTheirPhase) {
  actor->Start([](int frames) -> Routine {
    for (int i = 0; i < frames; ++i) {
      co_await EndOfFrame();
      Say(std::to_string(Clock::Instance().FrameNumber()));
    }
    bool done = false;
    Engine::Instance().PostToMain([&done] { done = true; });
    co_await WhenOver([&done] { return done; });
    Say("load " + std::to_string(Clock::Instance().FrameNumber()));
  }(3));
  world.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("1", "2", "3", "load 4"));
}

TEST(Callback, MayReplaceItself) {
  World world;
  story.clear();
  Callback<> callback;
  callback = {&world.Root(), [&callback, words = std::string("still here, though nobody keeps me")] {
    callback = [] { Say("the next one"); };
    Say(words);
  }};
  callback();
  callback();
  EXPECT_THAT(story, ElementsAre("still here, though nobody keeps me", "the next one"));
}

TEST(Event, HandlersMayComeGoAndDestroyMeanwhile) {
  World world;
  story.clear();
  auto event = std::make_unique<Event<int>>();
  Actor& first = SceneObject::Create("first").Add<Actor>();
  Subscription late;
  const Subscription a = event->Subscribe({&first, [&](int n) {
    Say("a" + std::to_string(n));
    late = event->Subscribe([](int) { Say("late"); });
    first.Object().DestroyNow();
  }});
  Subscription c;
  const Subscription b = event->Subscribe({&world.Root(), [&](int) {
    Say("b");
    c.End();
    event.reset();
  }});
  c = event->Subscribe([](int) { Say("never"); });
  (*event)(1);
  EXPECT_THAT(Told(), ElementsAre("a1", "b"));
}
}  // namespace
