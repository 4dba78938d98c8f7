#include "social/support/SupportGiftService.h"

#include <gtest/gtest.h>

#include "player/InventoryService.h"
#include "social/support/SupportGiftDialog.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
TEST(SupportGiftServiceTest, AGiftArrivesOnceAlsoWhenItsAnswerIsLost) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  const auto have = [] {
    const auto& inventory = InventoryService::Instance();
    return std::pair(inventory.Coins(), inventory.GetItemAmount(InventoryType::MagnetBooster));
  };
  InventoryService::Instance().SetItemAmount(InventoryType::MagnetBooster, 998);
  const auto [coins, magnets] = have();
  const auto write = [&] {
    server.Visit([](LiveWorld& world) { ++world.Player(1001).Said[pb::SEND_LOGS_MSG].Times; });
  };
  const auto open = [&] {
    SupportGiftService::Instance().GetSupportGift();
    game.RunUntil([] { return HeadlessGame::TopDialog<SupportGiftDialog>(); });
  };
  write();
  open();
  server.Next({.Status = 0}, 1, pb::CONSUME_SUPPORT_GIFT_MSG);
  game.TapInDialog("Content/Claim");
  game.RunUntil([] { return !HeadlessGame::TopDialog<SupportGiftDialog>(); });
  EXPECT_EQ(have(), std::pair(coins, magnets));

  for (int i = 0; i < 2; ++i) {
    SupportGiftService::Instance().GetSupportGift();
    game.Run(0.2);
    EXPECT_EQ(have(), std::pair(coins + 200, magnets + 2)) << "also above the usual limit";
  }
}
}  // namespace
}  // namespace game
