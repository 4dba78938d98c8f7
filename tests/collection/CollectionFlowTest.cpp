#include "collection/season/CollectionFlow.h"

#include <gmock/gmock.h>

#include "collection/dialogs/CollectionBookendDialog.h"
#include "collection/ducks/DuckChestDialog.h"
#include "collection/trade/CollectionCardReceivedDialog.h"
#include "engine/desk/DeskDevice.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/pages/BottomPanelButton.h"
#include "mainscene/pages/MainSceneBottomPanel.h"
#include "mainscene/pages/Pages.h"
#include "mainscene/rewards/RewardDialogBase.h"
#include "player/DelayedRewardService.h"
#include "startup/scenes/SceneManager.h"
#include "system/CameraService.h"
#include "tests/assets/content/Downloads.h"
#include "tests/collection/CollectionGame.h"
#include "tools/live/GameServer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
namespace {
using testing::SizeIs;

void Arrive(const CollectionAlbum& album) {
  CollectionWorld::Arrive();
  CollectionWorld::Answer(CollectionResponseStatus::Joined, album, 1);
}
bool IsBookendOpen() {
  return HeadlessGame::TopDialog<CollectionBookendDialog>();
}

TEST(CollectionFlow, ASeasonBeginsWithAPresentAndEndsWithAGoodbye) {
  HeadlessGame game({.Level = 40});
  Arrive({});
  game.RunUntil(IsBookendOpen);
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Title/Text"), "Tinker Town");
  EXPECT_THAT(Cards().GetAllOwnedCards(), SizeIs(4)) << "they are there, whatever happens to the dialog";
  game.TapInDialog("Content/Play");
  game.RunUntil([] { return HeadlessGame::TopDialog<RewardDialogBase>(); });
  game.TapInDialog("Touch");
  const auto* dark = CameraService::Instance().Container().Find("ModalBackdrop")->Get<SpriteRenderer>();
  for (int frame = 0; frame < 60; ++frame, game.Frame()) ASSERT_GT(dark->Alpha(), 0.7f) << "home shines through";
  // The present is opened, with a few taps, and leads to the album.
  const auto& pages = MainSceneUI::Instance().Pages();
  for (int seconds = 0; pages.IsPageActive(Pages::HomePageIndex) && seconds < 60; ++seconds) {
    game.PressBack();
    game.Run(1);
  }
  EXPECT_FALSE(pages.IsPageActive(Pages::HomePageIndex));
  MainSceneUI::Instance().ChangePage(Pages::HomePageIndex, true);

  CollectionWorld::Arrive(CollectionWorld::Id, CollectionWorld::Data(), -5);
  game.RunUntil(IsBookendOpen);
  EXPECT_EQ(HeadlessGame::TextInDialog("Content/Title/Text"), "Tinker Town") << "though the season is over by now";
  EXPECT_THAT(Cards().GetAllOwnedCards(), SizeIs(0));
}

// Many players set the clock of their phone ahead to get lives.
TEST(CollectionFlow, AClockThatIsAheadDeletesNoAlbum) {
  GameServer server;
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  Arrive({.Cards = {{101, 2}}, .HasSeenStartDialog = true});
  game.RunUntil([] { return Season().IsPlaying(); });
  game.Run(5);  // the server has an album for him
  const auto cards = Cards().GetAllOwnedCards();
  const auto wakeAfter = [&](std::chrono::hours time) {
    game.Engine().NotifyPause(true);
    game.Frame();
    Clock::Instance().SetUtc(Clock::Instance().UtcNow() + time);
    game.Engine().NotifyPause(false);
    game.Run(10);
  };
  DeskDevice::Instance().SetNetwork(Reachability::None);
  wakeAfter(std::chrono::hours(24));
  EXPECT_FALSE(IsBookendOpen());
  wakeAfter(-std::chrono::hours(24));
  EXPECT_TRUE(Season().IsPlaying());
  EXPECT_EQ(Cards().GetAllOwnedCards(), cards);
}

TEST(CollectionFlow, ASeasonThatBeganWhileTheGameSleptIsJoined) {
  HeadlessGame game({.Level = 40});
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  CollectionFeatureDao::Instance().InsertOrUpdateEntities(
      {std::make_shared<CollectionFeatureEntity>(CollectionFeatureEntity{.Id = CollectionWorld::Id,
                                                                         .StartTime = now - 1,
                                                                         .FinishTime = now + 10000,
                                                                         .Data = StoredJson(CollectionWorld::Data()),
                                                                         .DlcKey = "Collection3"})});
  for (const bool sleeps : {true, false}) {
    ASSERT_NE(Season().CurrentCollectionId(), CollectionWorld::Id);
    game.Engine().NotifyPause(sleeps);
    game.Frame();
  }
  EXPECT_EQ(Season().CurrentCollectionId(), CollectionWorld::Id);
}

TEST(CollectionFlow, DownloadsComeBeforeTheirSeasonAndGoAfterItsGoodbye) {
  const ContentServer server;
  HeadlessGame game({.Level = 40, .Files = server.Files(), .HasDownloads = true});
  const auto isThere = [](const char* group) { return AssetManagementService::Instance().IsAssetDownloaded(group); };
  const auto comeHome = [&] {
    SceneManager::Instance().OpenMainScene();
    game.RunUntilSceneIsOpen();
  };
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  const auto season = [now](int id, int start, const char* group) {
    return std::make_shared<CollectionFeatureEntity>(
        CollectionFeatureEntity{.Id = id,
                                .StartTime = now + start,
                                .FinishTime = now + start + 1000,
                                .Data = StoredJson(CollectionWorld::Data()),
                                .DlcKey = group});
  };
  CollectionFeatureDao::Instance().InsertOrUpdateEntities(
      {season(41, 0, "Collection3"), season(42, 5000, "Collection4")});
  Season().ChooseSeason();
  CollectionWorld::Answer(CollectionResponseStatus::Joined, {.Ducks = 1000, .HasSeenStartDialog = true}, 1);
  game.RunUntil([] { return Season().IsPlaying(); });
  auto& button = MainSceneUI::Instance().BottomPanel().GetButton(Pages::CollectionPageIndex)->Object();
  EXPECT_TRUE(button.Find("Face/Icon/News")->IsActive()) << "there are ducks for the best chest";
  comeHome();
  game.RunUntil([&] { return isThere("Collection4"); });

  Clock::Instance().SetUtc(Clock::Instance().UtcNow() + std::chrono::seconds(1001));
  comeHome();
  EXPECT_TRUE(isThere("Collection3")) << "its end has yet to be shown";
  game.RunUntil(IsBookendOpen);
  comeHome();
  EXPECT_FALSE(isThere("Collection3"));
  EXPECT_TRUE(isThere("Collection4"));
  EXPECT_TRUE(isThere("CollectionCommon"));
}

TEST(CollectionFlow, AChestIsPaidOnce) {
  CollectionGame game({.Ducks = 600, .HasSeenStartDialog = true});
  DuckChestDialog::TryOpen();
  game.TapInDialog("Content/Gold/Open");
  EXPECT_EQ(Season().GetZombieDuckAmount(), 600) << "too few";
  auto& button = *HeadlessGame::TopDialog<DuckChestDialog>()->Object().Find("Content/Green/Open");
  button.Get<ActionButton>()->Click();
  EXPECT_FALSE(HeadlessGame::TopDialog<DuckChestDialog>());
  EXPECT_EQ(Season().GetZombieDuckAmount(), 350);
}

TEST(CollectionFlow, CardsFromFriendsComeOnce) {
  CollectionGame game({.Cards = {{101, 1}}, .HasSeenStartDialog = true});
  const std::vector<ReceivedCard> cards{{.TradeId = 1, .CardId = 101},
                                        {.TradeId = 2, .CardId = 305, .SenderNickname = "<b>Pippa"},
                                        {.TradeId = 3, .CardId = 9999},
                                        {.TradeId = 4, .CardId = 402}};
  const auto claimed = CollectionTradeService::ClaimReceivedCards(cards);
  std::vector<int> shown;
  for (const auto& card : claimed.Cards) shown.push_back(card.CardId);
  EXPECT_THAT(shown, testing::ElementsAre(402, 305, 101)) << "new ones first";
  EXPECT_THAT(CollectionTradeService::ClaimReceivedCards(cards).Cards, SizeIs(0));

  CollectionCardReceivedDialog::Open(claimed);
  EXPECT_GT(DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Duck), 0);
  game.Run(1);
  game.TapInDialog("Touch");
  game.RunUntil([] { return !DialogService::Instance().IsAnyActiveDialog(); });
  EXPECT_EQ(DelayedRewardService::Instance().GetDelayedRewardAmount(InventoryType::Duck), 0);
}
}  // namespace
}  // namespace game
