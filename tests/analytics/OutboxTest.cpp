#include "engine/desk/Outbox.h"

#include <gtest/gtest.h>

#include "tests/support/FakeServer.h"
#include "tests/support/World.h"

using namespace engine;

namespace {
TEST(Outbox, TriesAgainAlsoWhenItIsFull) {
  World world({}, {.MakeWebClient = [] { return std::make_unique<FakeServer>(); }});
  Outbox outbox;
  outbox.SetAddress("https://reports.example", "key");
  for (int i = 0; i < 2000; ++i) outbox.Add("{}");
  world.Frame();
  auto& server = FakeServer::Instance();
  server.Answer("", 503);
  outbox.Add("{}");
  world.Frame();
  EXPECT_FALSE(server.Waiting.empty());
}
}  // namespace
