#include "social/chat/cards/CardRequestService.h"

#include <gtest/gtest.h>

#include "collection/cards/CollectionCardService.h"
#include "collection/season/CollectionService.h"
#include "collection/trade/CollectionCardReceivedDialog.h"
#include "collection/trade/CollectionRequestCardDialog.h"
#include "collection/trade/CollectionSendCardDialog.h"
#include "collection/trade/CollectionTradeService.h"
#include "collection/trade/SendCardAreYouSureDialog.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/Pages.h"
#include "player/CardPacks.h"
#include "social/chat/cards/CardRequestRow.h"
#include "social/chat/gifts/TeamGiftRow.h"
#include "social/teams/SocialPage.h"
#include "tests/collection/CollectionWorld.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveServer.h"
#include "tests/support/TeamMember.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/flow/MainSceneFlowTaskOrder.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
// A player of The Sprockets, whose album is nearly there: he has the card 401 twice.
struct CardRequestTest : testing::Test {
  CardRequestTest() {
    auto& season = CollectionService::Instance();
    CollectionWorld::Arrive();
    Game.RunUntil([&] { return season.State() >= CollectionState::WaitingForTutorial; });
    DialogService::Instance().CloseAllDialogsSilent();
    if (!season.IsPlaying()) season.SawStartDialog();
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, false);
    Game.Run(1);
  }
  void Visit(const std::function<void(LiveTeam&)>& visit) {
    Server.Visit([&](LiveWorld& world) { visit(LiveTeam::In(world)); });
    Game.Run(1);
  }
  static TeamCardRequestEntryView* Request() {
    return SocialPage::Find()->Object().GetInTree<TeamCardRequestEntryView>();
  }

  LiveServer Server;
  const TeamMember Player{Server};
  HeadlessGame Game{{.Level = 45, .Files = Server.Settings()}};
};

TEST_F(CardRequestTest, WhoHasACardTwiceSendsIt) {
  constexpr int card = 401, missing = 901;
  const auto owned = [] { return CollectionCardService::Instance().GetCardAmount(card); };
  ASSERT_EQ(owned(), 2);
  Visit([](LiveTeam& teams) { teams.AskForCard(2010, missing); });
  EXPECT_FALSE(Request()) << "he cannot help";
  Visit([](LiveTeam& teams) { teams.AskForCard(2010, card); });
  ASSERT_TRUE(Request());
  EXPECT_EQ(CardRequestService::Instance().GetAvailableToHelpCardRequestCount(), 1);

  Game.Tap(*Request()->Object().Find("Content/Send"));
  Game.TapInDialog("Content/Send");
  Game.Run(1);
  EXPECT_EQ(owned(), 1);
  EXPECT_EQ(CollectionTradeService::GetRemainingTradeLimit(), 2);
  EXPECT_FALSE(Request());
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

// The server has passed the card on, but the game has not heard of it. The game counts on its second copy until it
// wants to send that one, too.
TEST_F(CardRequestTest, ACardWhoseAnswerIsLostIsSentOnce) {
  constexpr int card = 401;
  const auto owned = [] { return CollectionCardService::Instance().GetCardAmount(card); };
  const auto send = [&](int64_t friendId) {
    Visit([friendId](LiveTeam& teams) { teams.AskForCard(friendId, card); });
    ASSERT_TRUE(Request());
    Game.Tap(*Request()->Object().Find("Content/Send"));
    Game.TapInDialog("Content/Send");
    Game.Run(1);
  };
  Server.Next({.Status = 0}, 1, pb::SEND_CARD_MSG);
  send(2010);
  EXPECT_FALSE(Request()) << "all have seen that he has it";
  EXPECT_EQ(owned(), 2);
  send(2020);
  EXPECT_EQ(owned(), 1);
  EXPECT_FALSE(Request()) << "he keeps the last one";
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

// The same with a card that nobody has asked for, so no request vanishes that would close the dialogs.
TEST_F(CardRequestTest, AfterALostAnswerTheDialogsOfTheSentCardClose) {
  constexpr int card = 401;
  CollectionSendCardDialog::Open(card, {});
  Game.Run(1);
  Game.TopDialog<CollectionSendCardDialog>()
      ->Object()
      .GetInTree<CollectionSendCardTeamMemberEntryView>()
      ->Object()
      .GetInTree<ActionButton>()
      ->Click();
  Server.Next({.Status = 0}, 1, pb::SEND_CARD_MSG);
  Game.TapInDialog("Content/Send");
  Game.Run(1);
  ASSERT_TRUE(Game.TopDialog<SendCardAreYouSureDialog>());
  Game.TapInDialog("Content/Send");
  Game.Run(1);
  EXPECT_EQ(CollectionCardService::Instance().GetCardAmount(card), 1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

TEST_F(CardRequestTest, WhoAsksForACardGetsIt) {
  ASSERT_TRUE(CardRequestService::Instance().IsCardRequestAvailable());
  const auto sets = CollectionCardService::GetAvailableForRequestCards();
  const int card = std::ranges::find_if(sets, [](const auto& set) { return !set.CardIds.empty(); })->CardIds.front();
  const auto press = [this] {
    Game.Tap(*SocialPage::Find()->Object().Find("Content/TeamChatView/Bottom/Buttons/Card/Enabled"));
    Game.Run(1);
  };
  press();
  Game.TapInDialog("Content/Close");
  Game.Run(1);
  press();  // he has only looked
  DialogService::Instance()
      .CurrentDialog()
      ->Object()
      .GetInTree<CollectionRequestCardEntry>()
      ->Object()
      .Get<ActionButton>()
      ->Click();
  Game.TapInDialog("Content/Send");
  Game.Run(1);
  ASSERT_TRUE(Request());
  EXPECT_FALSE(CardRequestService::Instance().IsCardRequestAvailable()) << "once in some hours";

  Visit([](LiveTeam& teams) { teams.Pass(7); });
  EXPECT_FALSE(Request());
  MainSceneUI::Instance().ChangePage(Pages::HomePageIndex, false);
  Game.RunUntil([this] { return bool(Game.TopDialog<CollectionCardReceivedDialog>()); });
  EXPECT_TRUE(CollectionCardService::Instance().IsCardOwned(card));
}

// The others write on before the server has answered.
TEST_F(CardRequestTest, APackWhoseGiftHasScrolledAwayIsShownAtHome) {
  Visit([season = CollectionService::Instance().CurrentCollectionId()](LiveTeam& teams) {
    teams.Tell(*teams.TeamOf(2010),
               fmt::format(R"({{"type":9,"uid":2010,"name":"A","timestamp":5,"data":{{"collectionId":{},)"
                           R"("recipients":[{}],"claimants":[],"type":2002,"amount":1}}}})",
                           season, GameServer::FirstPlayer));
    teams.Line.NextIsLate = 2;
  });
  const auto gift = [] { return SocialPage::Find()->Object().GetInTree<TeamGiftEntryView>(); };
  ASSERT_TRUE(gift());
  gift()->Object().Find("Content/Take")->Get<ActionButton>()->Click();
  Game.Run(0.2);
  Visit([](LiveTeam& teams) { teams.Write(GameServer::FirstPlayer, "!flood 30"); });
  ASSERT_FALSE(gift());
  Visit([](LiveTeam& teams) { teams.Pass(3); });
  const auto& home = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
  EXPECT_TRUE(home.Find(int(MainSceneFlowTaskOrder::CollectionSetCompleted), {.Active = true, .Running = true}));
  EXPECT_TRUE(CardPacks::Instance().TakeOpened(TeamGiftService::ClaimReasonType).empty()) << "the next gift is another";
}
}  // namespace
}  // namespace game
