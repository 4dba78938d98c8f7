/*
 * Checks the player flags that share the single number stored as the Data item, and the wish to
 * delete an account, which is one of them. Each setter has to change its own bits and keep the
 * others, also those that no setter here knows.
 */
#include "player/InventoryUserTypeHelper.h"

#include <gtest/gtest.h>

#include "player/InventoryService.h"
#include "social/account/AccountDeletionService.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
// The server reads the same bits.
TEST(InventoryUserTypeHelperTest, KeepsItsFlagsInTheirBitsOfOneNumber) {
  ServiceWorld world;
  auto& inventory = InventoryService::Instance();
  auto& player = InventoryUserTypeHelper::Instance();
  const auto data = [&] { return inventory.GetItemAmount(InventoryType::Data); };
  inventory.SetItemAmount(InventoryType::Data, 1 << 9 | 1);
  player.SetCrownRushStage(5);
  // Stage 5 is 101 in binary but sets two neighbouring bits, so the stage is not simply shifted
  // into place. Bits 9 and 0 were there before and must survive.
  EXPECT_EQ(data(), 1 << 9 | 1 << 6 | 1 << 5 | 1);
  player.SetAccountDeletionStatus(AccountDeletionStatus::AgeAPIDeletion);
  player.SetUserWebPurchased(true);
  EXPECT_EQ(data(), 1 << 9 | 1 << 8 | 1 << 6 | 1 << 5 | 1 << 2 | 1);
  // Runs one past the largest stage: 8 is stored as 7 and must not spill into other flags.
  for (int stage = 0; stage <= 8; ++stage) {
    player.SetCrownRushStage(stage);
    EXPECT_EQ(player.CrownRushStage(), std::min(stage, 7));
  }
  EXPECT_EQ(player.AccountDeletionStatus(), AccountDeletionStatus::AgeAPIDeletion);
}

TEST(AccountDeletionServiceTest, AWishThatHasNotReachedTheServerIsNoSuccess) {
  ServiceWorld world;
  int sent = 0, failed = 0;
  auto& service = AccountDeletionService::Instance();
  for (int i = 0; i < 2; ++i)
    service.TrySetAndSendAccountDeletionStatus(AccountDeletionStatus::FreeWillDeletion, {&service, [&] { ++sent; }},
                                               {&service, [&] { ++failed; }});
  EXPECT_EQ(sent, 0);
  EXPECT_EQ(failed, 2);
  // Both attempts report failure, yet the wish itself is kept.
  EXPECT_TRUE(service.HasDeletionRequestWithReason(AccountDeletionStatus::FreeWillDeletion));
}
}  // namespace
}  // namespace game
