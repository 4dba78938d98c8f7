/*
 * Checks how a task runs in its scope and how it ends: completed, failed or killed. Run starts a
 * routine with callbacks that write down the ending, and frames of the world drive it forward.
 * Told returns the lines since its last call and empties the list, so an ending told twice would
 * show. Further tests let a task or its kill callback close the scope the task belongs to.
 */
#include <gmock/gmock.h>

#include "tests/support/GameWorld.h"
#include "tests/support/Story.h"

namespace game {
namespace {
using enum ServiceScopeType;
using testing::ElementsAre;

class Tasks : public testing::Test {
 protected:
  void SetUp() override { story.clear(); }
  Task Run(Routine routine, bool autoStart = true) {
    const auto complete = [] { Say("completed"); };
    const auto kill = [] { Say("killed"); };
    return world.Scopes.CreateTask(ApplicationScope, std::move(routine),
                                   {.OnCompleted = complete, .OnKill = kill, .AutoStart = autoStart, .Result = answer});
  }
  GameWorld world = GameWorld({ApplicationScope});
  // Copies share one result. The routine sets the value, and the task sets the error when the
  // routine is killed or fails.
  StepwiseResult<int> answer;
};

Routine Answer(StepwiseResult<int> answer, unsigned frames) {
  co_await WaitForFrames(frames);
  answer.SetResult(3);
}
Routine Fail() {
  co_await NextFrame();
  throw std::runtime_error("no answer");
}

TEST_F(Tasks, CompleteInsideTheCallWhenNothingIsWaitedFor) {
  // Waiting for 0 frames does not suspend, so the task is complete before CreateTask returns.
  const Task task = Run(Answer(answer, 0));
  EXPECT_THAT(Told(), ElementsAre("completed"));
  EXPECT_TRUE(task.IsCompleted() && !task.IsRunning());
  EXPECT_EQ(answer.Result(), 3);
}

TEST_F(Tasks, RunUntilTheyEndOrAreKilled) {
  // Not started automatically, so the time that passes next must not move it.
  Task task = Run(Answer(answer, 2), false);
  world.Run(0.1);
  EXPECT_FALSE(task.IsRunning());
  task.Start();
  // The routine waits for two frames: after the first it still runs, after the second it is
  // complete.
  world.Frame();
  EXPECT_TRUE(task.IsRunning());
  world.Frame();
  EXPECT_THAT(Told(), ElementsAre("completed"));
  task.Destroy();
  EXPECT_THAT(Told(), ElementsAre()) << "it is too late to kill it";

  // The old result is already complete, so the next task needs a fresh one.
  answer = {};
  Task killed = Run(Answer(answer, 2));
  killed.Destroy();
  // The second call must do nothing, since "killed" is expected once.
  killed.Destroy();
  world.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("killed"));
  // A killed task completes its result too, with an error, so that whoever waits for it is not
  // left waiting.
  EXPECT_TRUE(answer.IsCompleted());
  EXPECT_EQ(answer.Error(), "Killed");
}

TEST_F(Tasks, ThatFailAreKilledAndTellWhy) {
  world.ExpectError("no answer");
  // The exception is thrown after one frame. It is logged, the kill callback runs in place of the
  // completion, and its text becomes the error of the result.
  Run(Fail());
  world.Run(0.1);
  EXPECT_THAT(Told(), ElementsAre("killed"));
  EXPECT_EQ(answer.Error(), "no answer");
}

// Closing the scope is how a task kills itself. What it does in the same step still counts.
TEST_F(Tasks, MayCloseTheirOwnScope) {
  struct Case {
    const char* Name;
    bool WaitsAfterwards;
    std::vector<std::string> Told;
  };
  // In the first case the routine meets another wait after closing the scope and goes no further.
  // In the second it runs out in the same step, so "completed" follows "killed". Both are tried
  // before and after the first wait.
  for (const Case& c : {Case{"waits", true, {"killed"}}, {"runs out", false, {"killed", "completed"}}})
    for (const unsigned frames : {0u, 1u}) {
      SCOPED_TRACE(testing::Message() << c.Name << " after " << frames << " frames");
      // The round before has closed the scope.
      if (!world.Scopes.IsScopeActive(ApplicationScope)) world.Scopes.CreateScope(ApplicationScope);
      // The values are passed as parameters and not captured: the coroutine keeps its own copies
      // of parameters, while captures would die with the lambda at the end of this statement.
      Run([](unsigned before, bool waits) -> Routine {
        co_await WaitForFrames(before);
        ScopeManager::Instance().DestroyScope(ApplicationScope);
        if (waits) co_await NextFrame();
      }(frames, c.WaitsAfterwards));
      world.Run(0.1);
      EXPECT_EQ(Told(), c.Told);
    }
}

// A restart of the game may be the reaction to a task that was killed.
TEST_F(Tasks, MayBeKilledByWhoeverThenClosesTheirScope) {
  Task task = world.Scopes.CreateTask(ApplicationScope, Answer(answer, 2), {.OnKill = [] {
    Say("killed");
    ScopeManager::Instance().DestroyScope(ApplicationScope);
  }});
  // Closing the scope from the kill callback kills its tasks, and this one must already count as
  // ended, or "killed" would be told twice.
  task.Destroy();
  EXPECT_THAT(Told(), ElementsAre("killed"));
  EXPECT_FALSE(world.Scopes.IsScopeActive(ApplicationScope));
}

TEST_F(Tasks, NeedAnOpenScope) {
  // Without an open scope the mistake is reported and a task that does not run is returned;
  // nothing is thrown.
  world.ExpectError("Cannot create task for MainSceneScope because it is not active!");
  EXPECT_FALSE(world.Scopes.CreateTask(MainSceneScope, Fail()).IsRunning());
}
}  // namespace
}  // namespace game
