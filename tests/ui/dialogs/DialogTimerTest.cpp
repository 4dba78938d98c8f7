#include "ui/dialogs/DialogTimer.h"

#include <gmock/gmock.h>

#include "engine/text/TextRenderer.h"
#include "tests/support/ServiceWorld.h"
#include "tests/support/Story.h"

namespace game {
namespace {
using testing::ElementsAre;

TEST(DialogTimerTest, CountsDownOnceASecondAndTellsItsOwnerWhenTimeIsUp) {
  ServiceWorld world({{"Protoforms/Timer.json", R"({"name": "Timer", "components": {
    "DialogTimer": {"TimerText": ""}, "DLCDialogTimer": {"TimerText": ""}, "TypesetterTemplate": {}}})"}});
  world.Frame();
  auto& object = Instantiate("Timer");
  const auto rest = [end = ServiceWorld::Start + 3] { return end - TimeService::Instance().CurrentTimeInSeconds(); };
  const auto& text = *object.Get<TextRenderer>();
  Told();

  auto& timer = *object.Get<DialogTimer>();
  timer.Initialize(rest, [] { Say("finished"); });
  EXPECT_EQ(text.Text(), "3s");
  world.Pass(1);
  EXPECT_EQ(text.Text(), "2s");
  world.Pass(5);
  world.Pass(5);
  EXPECT_EQ(text.Text(), "Finished");
  EXPECT_THAT(Told(), ElementsAre("finished"));
  timer.Initialize(rest, [] { Say("finished"); });
  EXPECT_THAT(Told(), ElementsAre()) << "it was over before";

  object.Get<DLCDialogTimer>()->Initialize(rest, [] { Say("event finished"); }, [] { Say("second"); });
  world.Pass(1);
  EXPECT_THAT(Told(), ElementsAre("event finished", "second"));
}
}  // namespace
}  // namespace game
