#include <Socket/requestCardResponse.pb.h>
#include <gtest/gtest.h>

#include "backend/PriorityCommandService.h"
#include "collection/album/CollectionPage.h"
#include "collection/album/CollectionSetDialog.h"
#include "collection/album/CollectionSetEntryView.h"
#include "collection/album/CollectionSetGridPanel.h"
#include "collection/album/CollectionSetSelectedCardDialog.h"
#include "collection/album/SetCardView.h"
#include "collection/ducks/DuckChestDialog.h"
#include "collection/trade/CollectionSendCardDialog.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/text/TextRenderer.h"
#include "levels/NextLevel.h"
#include "mainscene/MainSceneStateService.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/BottomPanelButton.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "social/chat/cards/CardRequestService.h"
#include "social/chat/socket/SocketService.h"
#include "tests/collection/CollectionGame.h"
#include "ui/CardViewBase.h"

namespace game {
namespace {
CollectionPage& Page() {
  return *MainSceneUI::Instance().Object().GetInTree<CollectionPage>();
}
void GoTo(HeadlessGame& game, int page) {
  MainSceneUI::Instance().ChangePage(page, true);
  game.RunUntil([&] { return MainSceneUI::Instance().Pages().IsPageActive(page); });
}
std::string TextAt(SceneObject& root, const char* path) {
  return root.Find(path)->Get<TextRenderer>()->Text();
}
std::string TotalText() {
  return TextAt(Page().Object(), "Album/Middle/Bar/Text");
}
// What the mark on the set says.
int NewCards(SetId set) {
  SceneObject& mark = *Page().SetGridPanel().EntryOf(set).Object().Find("Button/Face/New");
  return mark.IsActive() ? std::stoi(TextAt(mark, "Text")) : 0;
}
// For an album that has only new cards.
void ExpectEachCardMarkedOnce() {
  for (SetId set(1); set.IsSound(); ++set.Number)
    EXPECT_EQ(NewCards(set), SetId::Cards - Cards().GetNumberOfCardsNeededForSetCompletion(set)) << set.Number;
}

TEST(Album, SaysWhyItCannotBeSeen) {
  HeadlessGame game({.Level = 20});
  const auto reason = [] { return TextAt(Page().Object(), "NotAvailable/Text"); };
  EXPECT_EQ(reason(), "The next album is being made. Come back soon!");
  CollectionWorld::Arrive();
  CollectionWorld::Answer(CollectionResponseStatus::Joined, {}, 1);
  game.RunUntil([&] { return reason() == "The album opens at level 35."; }, 5);
}

TEST(Album, CountsNewCardsBeforeThePlayersEyesOnce) {
  CollectionGame game({.Cards = {{101, 1}, {102, 1}}, .Ducks = 600, .HasSeenStartDialog = true});
  Season().Change([](auto&) { Cards().AddCards(std::vector{103, 201, 202}); });
  EXPECT_EQ(TotalText(), "2 / 135") << "he has not looked yet";
  GoTo(game, Pages::CollectionPageIndex);
  game.Run(2.5);
  EXPECT_EQ(TotalText(), "5 / 135");
  EXPECT_EQ(NewCards(SetId(2)), 2);
  game.Tap(*Page().Object().Find("Album/Top/Ducks"));
  game.TapInDialog("Content/Green/Open");
  game.Run(3);
  game.TapInDialog("Touch");
  game.Run(1);
  EXPECT_EQ(TotalText(), "5 / 135") << "those of the chest come when he has seen them";
  game.TapUntil([] { return !DialogService::Instance().IsAnyActiveDialog(); });
  game.Run(2.5);
  const std::string all = fmt::format("{} / 135", Cards().GetAllOwnedCards().size());
  EXPECT_EQ(TotalText(), all);
  GoTo(game, Pages::HomePageIndex);
  EXPECT_EQ(NewCards(SetId(2)), 0);
  GoTo(game, Pages::CollectionPageIndex);
  EXPECT_EQ(TotalText(), all);
}

TEST(Album, BeginsAnewInGold) {
  CollectionGame game({.Cards = CollectionWorld::Sets(15, {104}), .HasSeenStartDialog = true});
  game.ExpectError("ClaimProfileItemCommand failed");  // there is no server
  Season().Change([](auto&) { Cards().AddCards(std::vector{104}); });
  Season().ClaimPrestigeCompletionRewards();
  EXPECT_EQ(TotalText(), "0 / 135") << "though he has a free pack already";
  ExpectEachCardMarkedOnce();
}

// A single lost answer is enough for a full sync, and that may take seconds.
TEST(Album, StaysInSightWhileTheServerSaysWhichCardsHold) {
  CollectionGame game({.Ducks = 600, .HasSeenStartDialog = true});
  Season().Change([](auto&) { Cards().AddCards(std::vector{101}); });
  GoTo(game, Pages::CollectionPageIndex);
  DuckChestDialog::TryOpen();
  PriorityCommandService::Instance().OnFullSyncSent();
  game.Run(2);
  EXPECT_TRUE(Page().Object().Find("Album")->IsActive());
  game.TapInDialog("Content/Green/Open");
  EXPECT_TRUE(game.TopDialog<DuckChestDialog>()) << "he shall try again";
  EXPECT_EQ(Season().GetZombieDuckAmount(), 600);
  PriorityCommandService::Instance().OnFullSyncEnded(false);
  game.TapInDialog("Content/Green/Open");
  EXPECT_EQ(Season().GetZombieDuckAmount(), 350);
}

// However the dialog that shows the card in large is closed.
TEST(Album, ACardComesBackToItsPlace) {
  CollectionGame game({.Cards = {{101, 2}}, .HasSeenStartDialog = true});
  CollectionSetDialog::Open(SetId(1));
  game.Run(1);
  SceneObject& place = *game.TopDialog<CollectionSetDialog>()->Object().GetInTree<SetCardView>()->Object().Find("");
  const auto isThere = [&] { return place.Get<SetCardView>()->CardView().Object().IsActive(); };
  for (const bool isAnimated : {true, false}) {
    game.Tap(place);
    game.RunUntil([&] { return game.TopDialog<CollectionSetSelectedCardDialog>() != nullptr; }, 2);
    EXPECT_FALSE(isThere());
    game.Run(1);
    game.TopDialog<CollectionSetSelectedCardDialog>()->Close(isAnimated);
    game.RunUntil(isThere, 2);
  }
}

TEST(Album, ACardCanBeAskedForAgainWhereNobodyHasAnswered) {
  CollectionGame game;
  UserPropertiesDao::Instance().SocialInfoReceivedBefore.Set(true);
  UserPropertiesDao::Instance().TeamId.Set(7);
  auto& requests = CardRequestService::Instance();
  requests.UpdateNextRequestData(0);
  int unanswered = 0;
  const auto heard =
      requests.OnCardRequestAnswered.Subscribe({&game.Root(), [&](const auto* answer) { unanswered += !answer; }});
  CollectionSetDialog::Open(SetId(1));
  game.Run(1);
  game.Tap(game.TopDialog<CollectionSetDialog>()->Object().GetInTree<SetCardView>()->Object());
  for (const int times : {1, 2}) {
    game.TapInDialog("Content/Trade");
    game.RunUntil([&] { return unanswered == times; });
  }
  game.TapInDialog("Content/Trade");
  SocketService::Instance().OnTeamDisconnect();
  game.TapInDialog("Content/Trade");
  game.RunUntil([&] { return unanswered == 4; });
  card::protobuf::socket::messages::RequestCardResponse refusal;
  refusal.set_status(1);
  requests.OnCardRequestAnswered(&refusal);
  EXPECT_TRUE(game.TopDialog<CollectionSetSelectedCardDialog>()) << "there is nothing to be seen in the chat";
  CollectionSendCardDialog::Open(101, {});
  EXPECT_FALSE(game.TopDialog<CollectionSendCardDialog>()->Object().Find("Content/Nobody")->IsActive())
      << "nobody knows yet who is in the team";
}

// The lesson leads from the home screen to the first set, with taps alone, and leaves nothing locked.
struct Lesson {
  int Level;
  LevelKind Next;
  bool IsSettling = false;  // the server is just saying which cards hold
};
class AlbumLesson : public testing::TestWithParam<Lesson> {};
INSTANTIATE_TEST_SUITE_P(, AlbumLesson,
                         testing::Values(Lesson{40, LevelKind::Match}, Lesson{36, LevelKind::Rescue},
                                         Lesson{40, LevelKind::Match, true}));
TEST_P(AlbumLesson, LeadsThereWhateverHappens) {
  const auto [level, next, isSettling] = GetParam();
  HeadlessGame game({.Level = level});
  ASSERT_EQ(NextLevel::Ready(), next);
  CollectionWorld::Arrive();
  CollectionWorld::Answer(CollectionResponseStatus::Joined, {.IsWaitingForTutorial = true}, 1);
  game.RunUntil([] { return Season().State() == CollectionState::WaitingForTutorial; });
  game.Tap(MainSceneUI::Instance().BottomPanel().GetButton(Pages::CollectionPageIndex)->Object());
  game.RunUntil([] { return Season().IsPlaying(); }, 2);
  EXPECT_EQ(CollectionCardService::GetAllOwnedCards().size(), 4u) << "a first pack";
  ExpectEachCardMarkedOnce();
  if (isSettling) PriorityCommandService::Instance().OnFullSyncSent();
  for (int seconds = 0; !game.TopDialog<CollectionSetDialog>(); ++seconds) {
    ASSERT_LT(seconds, 60) << "it never gets there";
    const bool isThere = MainSceneUI::Instance().Pages().IsPageActive(Pages::CollectionPageIndex);
    if (isThere)
      game.Tap(*Page().SetGridPanel().EntryOf(SetId(1)).Object().Find("Button"));
    else
      game.Tap(Vec3(0, -4.6f, 0));  // where the first dialog has its button, and the others take any tap
    game.Run(1);
  }
  game.PressBack();
  game.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  EXPECT_FALSE(MainSceneStateService::Instance().PageSwipeLock.IsLocked());
  EXPECT_FALSE(MainSceneStateService::Instance().PageLock.IsLocked());
}

TEST(Album, BeginsAlsoForWhoSwipesToTheAlbum) {
  HeadlessGame game({.Level = 40});
  CollectionWorld::Arrive();
  CollectionWorld::Answer(CollectionResponseStatus::Joined, {.IsWaitingForTutorial = true}, 1);
  game.RunUntil([] { return Season().State() == CollectionState::WaitingForTutorial; });
  MainSceneUI::Instance().ChangePageBySwipe(Pages::CollectionPageIndex);
  game.RunUntil([] { return Season().IsPlaying(); }, 3);
}
}  // namespace
}  // namespace game
