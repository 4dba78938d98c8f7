#include "analytics/AnalyticsEventSender.h"
#include "engine/desk/DeskAnalyticsLibrary.h"

#include "engine/files/Workers.h"
#include "tests/support/GameWorld.h"

namespace game {
namespace {
std::string TextOfAll() {
  std::string names;
  for (const auto& event : DeskAnalyticsLibrary::Instance().Events()) names += event.Name;
  return names;
}

TEST(AnalyticsEventSender, BringsEachEventOnceAndInOrder) {
  GameWorld world({ServiceScopeType::GeneralApplicationScope});
  auto& sender = AnalyticsEventSender::Instance();
  const auto send = [&](const char* names) {
    for (; *names; ++names) sender.SendEventThreaded({.Name = {*names}});
  };
  send("abc");
  Workers::Instance().WaitUntilIdle();
  EXPECT_EQ(TextOfAll(), "") << "the library has no session yet";
  sender.Start();
  send("defghi");
  sender.Stop();
  EXPECT_EQ(TextOfAll(), "abcdefghi") << "the game may be ended in the background";
  send("jk");
  Workers::Instance().WaitUntilIdle();
  EXPECT_EQ(TextOfAll(), "abcdefghi");
  sender.Start();
  send("l");
  Workers::Instance().WaitUntilIdle();
  EXPECT_EQ(TextOfAll(), "abcdefghijkl");
}
}  // namespace
}  // namespace game
