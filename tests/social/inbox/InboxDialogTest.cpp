#include "social/inbox/InboxDialog.h"

#include "mainscene/MainSceneUI.h"
#include "player/InboxService.h"
#include "player/LifeService.h"
#include "tests/support/HeadlessGame.h"

namespace game {
namespace {
TEST(InboxDialogTest, ALifeFliesToTheOthersOnce) {
  HeadlessGame game({.Level = 12});
  auto& inbox = InboxService::Instance();
  auto& lives = LifeService::Instance();
  inbox.AddInboxLife(12, InboxSourceType::TeamHelp, "Bolt\n<b>", 2003);  // friends may send more than there is room for
  for (int i = 0; i < 2; ++i) lives.TryUseLife();
  InboxDialog::Open();
  game.Run(1);
  EXPECT_EQ(game.TextInDialog("Content/Count"), "12/10 free lives");
  EXPECT_EQ(game.TextInDialog("Content/List/Rows/InboxLifeEntry/Sender"), "Bolt <b>");
  game.Tap(*MainSceneUI::Instance().Object().Find("Home/TopPanel/Lives/Button"));
  EXPECT_EQ(DialogService::Instance().DialogCount(), 1) << "the counter in front of the dialog opens no other one";

  const auto take = [] { DialogService::Instance().CurrentDialog()->Object().GetInTree<InboxLifeEntry>()->Get(); };
  take();
  take();  // while the row moves out, no other one is taken
  EXPECT_EQ(lives.CurrentLifeAmount(), 4);
  EXPECT_EQ(lives.VisualLifeAmount(), 3);
  game.Run(2);
  EXPECT_EQ(lives.VisualLifeAmount(), 4);
  take();
  game.Run(2);
  take();  // he has all that he can have
  game.Run(2);
  EXPECT_EQ(lives.CurrentLifeAmount(), 5);
  EXPECT_EQ(inbox.GetCount(), 10);
  EXPECT_EQ(game.TextInDialog("Content/Count"), "10/10 free lives");
}
}  // namespace
}  // namespace game
