#include "levels/WelcomeBackService.h"

#include <AbAndSegment/abTestResult.pb.h>
#include <gtest/gtest.h>

#include "abtest/AbTestService.h"
#include "levels/WelcomeBackCommands.h"
#include "player/InventoryService.h"
#include "tests/backend/BackendWorld.h"

namespace game {
namespace {
struct WelcomeBackTest : testing::Test {
  // The game hears from the server how long the player was away. 0: he has been welcomed back already.
  void Start(int64_t secondsAway) {
    World.AnswerAll();  // one request at a time
    WelcomeBackService::Instance().Initialize();
    pb::GetWelcomeBackInfoResponseMessage answer;
    answer.set_status(secondsAway ? 0 : 1);
    answer.set_duration(secondsAway);
    pb::Response response = FakeServer::ReplyTo(World.Server().Waiting.front().Request);
    response.mutable_messages(0)->set_data(answer.SerializeAsString());
    World.Server().Answer(response);
    World.Frame();
  }
  void HearOfTests() {
    AbTestService::Instance().OnAbTestListReceived({});
    World.Frame();
  }
  static int Coins() { return InventoryService::Instance().GetItemAmount(InventoryType::Coin); }

  BackendWorld World;
};

TEST_F(WelcomeBackTest, TheGiftComesOnceWheneverTheGameEnds) {
  World.ExpectError("Couldn't load level table! Error: it cannot be read");  // of easier levels, which are missing here
  constexpr int64_t month = 30 * 86400;
  InventoryService::Instance().SetItemAmount(InventoryType::Level, 20);
  const int before = Coins();
  Start(month);
  World.Server().Answer();  // the server has marked it
  World.Frame();
  EXPECT_EQ(Coins(), before) << "what he gets may be tested";
  World.KillAndStart();
  Start(0);
  HearOfTests();
  EXPECT_EQ(Coins(), before + 200);
  World.KillAndStart();
  Start(0);
  HearOfTests();
  EXPECT_EQ(Coins(), before + 200);
}

TEST_F(WelcomeBackTest, TheGameStartsWithoutAnAnswer) {
  World.IgnoreErrors();
  World.AnswerAll();
  auto& service = WelcomeBackService::Instance();
  service.Initialize();
  const Task start = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope,
                                                         service.TryWaitUntilWelcomeBackConsumedTask());
  World.Frame();
  EXPECT_TRUE(start.IsRunning());
  World.Server().Answer("", 500);
  World.Frame();
  World.Frame();
  EXPECT_FALSE(start.IsRunning());
}

TEST_F(WelcomeBackTest, TheGiftThatAnotherPhoneHasTakenIsNotPaidAgain) {
  InventoryService::Instance().SetItemAmount(InventoryType::Level, 20);
  const int before = Coins();
  Start(30 * 86400);
  pb::ConsumeWelcomeBackResponseMessage refusal;
  refusal.set_status(1);
  pb::Response response = FakeServer::ReplyTo(World.Server().Waiting.front().Request);
  response.mutable_messages(0)->set_data(refusal.SerializeAsString());
  World.Server().Answer(response);
  World.Frame();
  World.KillAndStart();
  Start(0);
  HearOfTests();
  EXPECT_EQ(Coins(), before);
}
}  // namespace
}  // namespace game
