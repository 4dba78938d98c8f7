#include "startup/scenes/JobBatchRunner.h"

#include <gmock/gmock.h>

#include "tests/support/GameWorld.h"
#include "tests/support/Story.h"

namespace game {
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
Routine Job(std::string name, double seconds) {
  if (seconds > 0) co_await Seconds(seconds);
  Say(name);
  if (name == "broken") throw std::runtime_error("the job is broken");
}

struct JobBatchRunnerTest : testing::Test {
  JobBatchRunnerTest() { Told(); }
  GameWorld World{{ServiceScopeType::GeneralApplicationScope, ServiceScopeType::ApplicationScope}};
  JobBatchRunner Jobs{"Jobs", ServiceScopeType::ApplicationScope, 3, Callback<>([] { Say("go on"); })};
};

TEST_F(JobBatchRunnerTest, GoesOnWhenAllHaveEnded) {
  World.ExpectError("the job is broken");
  Jobs.AddJob(Job("slow", 2)).AddJob(Job("quick", 0)).AddJob(Job("broken", 1)).Start();
  World.Run(5);
  EXPECT_THAT(Told(), ElementsAre("quick", "broken", "slow", "go on"));
}

TEST_F(JobBatchRunnerTest, WaitsForNobodyTooLong) {
  World.ExpectError("timeout after 3 s");
  Jobs.AddJob(Job("late", 4)).Start();
  World.Run(5);
  EXPECT_THAT(Told(), ElementsAre("go on", "late"));
}

TEST_F(JobBatchRunnerTest, DoesNotGoOnWhenTheGameEnds) {
  Jobs.AddJob(Job("late", 2)).Start();
  World.Run(1);
  World.Scopes.OnQuit();
  EXPECT_THAT(Told(), IsEmpty());
}
}  // namespace
}  // namespace game
