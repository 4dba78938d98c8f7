#include "ui/flow/FlowTaskLane.h"

#include <gmock/gmock.h>

#include "tests/support/GameWorld.h"
#include "tests/support/Story.h"
#include "ui/flow/FlowTaskService.h"

namespace game {
using enum ServiceScopeType;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
struct Popup : FlowTask {
  Popup(int order, std::string name, float seconds = 0) : FlowTask(order), Name(std::move(name)), Time(seconds) {}
  bool IsAvailablePreCheck() override { return IsAvailable; }
  bool OnLaneStartedPreCheck() override { return true; }
  Routine Run() override {
    Say(Name);
    if (Time > 0) co_await Seconds(Time);
    if (Fails) throw std::runtime_error("the popup is broken");
  }
  void Kill() override { Say(Name + " killed"); }

  const std::string Name;
  const float Time;
  bool IsAvailable = true, Fails = false;
};

struct FlowTaskLaneTest : testing::Test {
  FlowTaskLaneTest() { Told(); }
  std::shared_ptr<Popup> Add(FlowTaskLane& lane, int order, std::string name, float seconds = 0,
                             FlowTaskRules rules = {}) {
    auto popup = std::make_shared<Popup>(order, std::move(name), seconds);
    lane.Register(popup, rules);
    return popup;
  }

  GameWorld World{{ApplicationScope, GameplayScope, MainSceneScope}};
  FlowTaskLane& Level = FlowTaskService::Instance().Lane(FlowTaskLaneType::Gameplay);
  FlowTaskLane& Home = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
};

TEST_F(FlowTaskLaneTest, TasksFollowOneAnotherByTheirOrder) {
  Add(Level, 40, "forty");
  Add(Level, 12, "twelve", 1);
  Add(Level, 30, "old thirty");
  Add(Level, 30, "thirty");
  Add(Level, 35, "unavailable")->IsAvailable = false;
  Add(Level, 36, "broken")->Fails = true;
  World.ExpectError("the popup is broken");
  EXPECT_THAT(Told(), IsEmpty());
  Level.Consume();
  Add(Level, 11, "late");
  EXPECT_THAT(Told(), ElementsAre("twelve"));
  World.Run(2);
  EXPECT_THAT(Told(), ElementsAre("late", "thirty", "unavailable killed", "broken", "forty"));
  EXPECT_TRUE(Level.Completed());
  Add(Level, 1, "for the next time");
  World.Run(1);
  EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(FlowTaskLaneTest, TheHomeLaneWaitsForMore) {
  Home.Consume();
  Add(Home, 5, "a");
  World.Run(0.1);
  Add(Home, 5, "again");
  Add(Home, 5, "once more", 0, {.CheckAlreadyCompleted = false});
  Add(Home, 6, "later", 0, {.ForceUpcoming = true});
  World.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("a", "once more"));
  {
    const auto hold = Home.ConsumeLock.Hold();
    Add(Home, 7, "held");
    World.Run(1);
    EXPECT_THAT(Told(), IsEmpty());
  }
  World.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("held"));
}

TEST_F(FlowTaskLaneTest, ItsSceneTakesTheTasksWithIt) {
  Add(Home, 1, "running", 5);
  Add(Home, 2, "waiting");
  Home.Consume();
  World.Run(1);
  World.Scopes.DestroyScope(MainSceneScope);
  EXPECT_THAT(Told(), ElementsAre("running", "waiting killed", "running killed"));
  World.Scopes.CreateScope(MainSceneScope);
  Add(Home, 3, "fresh");
  Home.Consume();
  EXPECT_THAT(Told(), ElementsAre("fresh"));
}

// A popup that opens a level does this.
TEST_F(FlowTaskLaneTest, ATaskThatClearsItsLaneEndsWithIt) {
  struct Clearing : Popup {
    using Popup::Popup;
    Routine Run() override {
      FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene).Clear();
      co_await Seconds(0.5f);
      Say("still there");
    }
  };
  Home.Register(std::make_shared<Clearing>(1, "clearing"), {});
  Add(Home, 2, "forgotten");
  Home.Consume();
  EXPECT_FALSE(Home.IsActive());
  Home.Consume();
  Add(Home, 3, "a", 1);
  Add(Home, 4, "b", 1);
  World.Run(0.9);
  EXPECT_THAT(Told(), ElementsAre("forgotten killed", "clearing killed", "a"));
}
}  // namespace
}  // namespace game
