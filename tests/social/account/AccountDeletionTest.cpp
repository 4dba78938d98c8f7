#include <gtest/gtest.h>

#include "social/account/AccountDeletionDialogs.h"
#include "social/account/AccountDeletionService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"
#include "ui/interactables/InputField.h"

namespace game {
namespace {
TEST(AccountDeletion, TheServerDeletesOnlyWhatThePlayerWantsDeleted) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  game.Run(1);
  const auto isDue = [&] { return server.Known().DeletedFrom != 0; };
  const auto request = [&](const char* word) {
    AccountDeletionConfirmDialog::Open();
    HeadlessGame::TopDialog<AccountDeletionConfirmDialog>()
        ->Object()
        .Find("Content/Input")
        ->Get<InputField>()
        ->SetText(word);
    game.TapInDialog("Content/Delete");
    game.Run(1);
  };
  for (const bool hasPaid : {false, true}) {
    InventoryUserTypeHelper::Instance().SetUserTypePaid(hasPaid);
    AccountDeletionInfoDialog::Open();
    EXPECT_EQ(HeadlessGame::TopDialog<AccountDeletionInfoDialog>()->Object().Find("Content/Paid")->IsActive(), hasPaid);
    DialogService::Instance().CloseAllDialogsSilent();
  }

  request("delet");
  EXPECT_TRUE(HeadlessGame::TopDialog<AccountDeletionConfirmDialog>());
  EXPECT_FALSE(isDue());
  DialogService::Instance().CloseAllDialogsSilent();

  request("DELETE");
  EXPECT_TRUE(isDue());
  ASSERT_TRUE(HeadlessGame::TopDialog<AccountDeletionInProgressDialog>());
  game.TapInDialog("Content/Stay");
  game.Run(1);
  EXPECT_FALSE(isDue());
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());

  // The server hears that he wants to stay, and only its answer gets lost.
  request("delete");
  server.Next({.Status = 0}, 1, pb::SYNC_INVENTORY_MSG);
  game.TapInDialog("Content/Stay");
  game.Run(1);
  game.RunUntilSceneIsOpen();
  game.Run(2);
  EXPECT_FALSE(isDue());
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());

  // The game says that there is no connection, but the server has heard the request.
  server.Next({.Status = 0}, 3, pb::SYNC_INVENTORY_MSG);
  request("delete");
  EXPECT_TRUE(AccountDeletionService::Instance().HasDeletionRequestWithReason(AccountDeletionStatus::None));
  server.Next({}, 0);
  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  game.Run(2);
  EXPECT_FALSE(isDue()) << "home tells it what the player believes";
}
}  // namespace
}  // namespace game
