#include "engine/desk/SystemSheet.h"

#include <gmock/gmock.h>

#include "tests/support/Story.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
TEST(SystemSheet, TheGameSleepsUntilThePlayerHasAnswered) {
  World world;
  const auto listening =
      Engine::Instance().Paused.Subscribe({&world.Root(), [](bool sleeps) { Say(sleeps ? "asleep" : "awake"); }});
  auto& sheet = SystemSheet::Instance();
  sheet.Next(1);
  sheet.Next(7);  // there are not so many buttons
  for (const char* text : {"One coin?", "Two coins?", "Three coins?"}) {
    sheet.Ask(text, {"Buy", "Pay later", "Not now"}, [](int answer) { Say(std::to_string(answer)); });
    Say("asked");
    world.Run(0.1);
    EXPECT_EQ(sheet.Text(), text);
  }
  EXPECT_THAT(Told(), testing::ElementsAre("asked", "asleep", "awake", "1",  //
                                           "asked", "asleep", "awake", "2",  //
                                           "asked", "asleep", "awake", "0"));
}
}  // namespace
