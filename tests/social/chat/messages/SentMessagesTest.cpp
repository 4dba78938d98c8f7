#include "social/chat/messages/SentMessages.h"

#include <gtest/gtest.h>

#include "foundation/data/ServerJson.h"
#include "player/UserService.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
// All answers got lost with their line, so only the history tells what has arrived.
TEST(SentMessagesTest, TheTimeTellsApartTwoWithTheSameText) {
  ServiceWorld world;
  SentMessages& messages = SentMessages::Instance();
  const auto hear = [&](int time, int64_t writer = UserService::Instance().UserId()) {
    messages.Hear(ServerJson::Parse(fmt::format(R"({{"type":0,"uid":{},"timestamp":{},"data":"Hi!"}})", writer, time)));
  };
  const auto write = [&] { messages.Send("Hi!", {}); };
  hear(1);
  write();
  hear(1);
  hear(2, 2010);
  EXPECT_EQ(messages.TakeLost(), "Hi!") << "the chat has an older one, and another member's";
  write();
  write();
  hear(1);
  hear(3);
  EXPECT_EQ(messages.TakeLost(), "Hi!") << "one has arrived";
  write();
  hear(4);
  EXPECT_EQ(messages.TakeLost(), "");
}
}  // namespace
}  // namespace game
