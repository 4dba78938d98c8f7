#include "social/support/SupportGiftService.h"

#include <SupportGift/supportGiftsMeta.pb.h>
#include <gmock/gmock.h>

#include "backend/PriorityCommandService.h"
#include "engine/desk/DeskDevice.h"
#include "foundation/scopes/Scenes.h"
#include "player/InboxService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "social/support/SupportGiftDialog.h"
#include "tests/collection/CollectionWorld.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/FullDisk.h"
#include "tests/support/HeadlessGame.h"
#include "tools/live/GameServer.h"

namespace game {
namespace {
// Lets the server count one more message of this type. It has a gift for each log that it has got, until the gift was
// taken.
void Count(GameServer& server, pb::MessageTypes type) {
  server.Visit([type](LiveWorld& world) { ++world.Player(1001).Said[type].Times; });
}
void OpenGift(HeadlessGame& game) {
  SupportGiftService::Instance().GetSupportGift();
  game.RunUntil([] { return HeadlessGame::TopDialog<SupportGiftDialog>(); });
}
void ClaimGift(HeadlessGame& game) {
  game.TapInDialog("Content/Claim");
  game.RunUntil([] { return !HeadlessGame::TopDialog<SupportGiftDialog>(); });
}

TEST(SupportGiftServiceTest, AGiftArrivesOnceAlsoWhenItsAnswerIsLost) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  const auto have = [] {
    const auto& inventory = InventoryService::Instance();
    return std::pair(inventory.Coins(), inventory.GetItemAmount(InventoryType::MagnetBooster));
  };
  InventoryService::Instance().SetItemAmount(InventoryType::MagnetBooster, 998);
  const auto [coins, magnets] = have();
  Count(server, pb::SEND_LOGS_MSG);
  OpenGift(game);
  server.Next({.Status = 0}, 1, pb::CONSUME_SUPPORT_GIFT_MSG);
  ClaimGift(game);
  EXPECT_EQ(have(), std::pair(coins, magnets));

  for (int i = 0; i < 2; ++i) {
    SupportGiftService::Instance().GetSupportGift();
    game.Run(0.2);
    EXPECT_EQ(have(), std::pair(coins + 200, magnets + 2)) << "also above the usual limit";
  }
}

// The server gives it away once, and a kill would take what only the memory knows.
TEST(SupportGiftServiceTest, AGiftWaitsAtTheServerWhileTheDiskIsFull) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  const auto timesAsked = [&] { return server.Known().Said[pb::CONSUME_SUPPORT_GIFT_MSG].Times; };
  const auto claimOnFullDisk = [&] {
    game.ExpectError("was not written");
    const FullDisk full;
    ClaimGift(game);
    CloseNoSpaceLeft(game);
  };
  const auto openAtHome = [&] {
    Scenes::Instance().OpenMainScene();
    game.RunUntil([] { return HeadlessGame::TopDialog<SupportGiftDialog>(); });
  };
  const int coins = InventoryService::Instance().Coins();
  Count(server, pb::SEND_LOGS_MSG);
  OpenGift(game);
  claimOnFullDisk();
  EXPECT_EQ(timesAsked(), 0);

  openAtHome();
  server.Next({.Status = 0}, 1, pb::CONSUME_SUPPORT_GIFT_MSG);
  ClaimGift(game);
  EXPECT_EQ(timesAsked(), 1);
  // It was not taken, and is offered again.
  server.Visit([](LiveWorld& world) { world.Player(1001).Said[pb::CONSUME_SUPPORT_GIFT_MSG].Times = 0; });
  openAtHome();
  claimOnFullDisk();
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 200) << "it was noted before";
}

TEST(SupportGiftServiceTest, WhatAnotherPhoneHasTakenIsNotPaidHere) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  Count(server, pb::SEND_LOGS_MSG);
  OpenGift(game);
  const int coins = InventoryService::Instance().Coins();
  DeskDevice::Instance().SetNetwork(Reachability::None);
  ClaimGift(game);
  DeskDevice::Instance().SetNetwork(Reachability::LocalNetwork);
  Count(server, pb::CONSUME_SUPPORT_GIFT_MSG);
  SupportGiftService::Instance().GetSupportGift();
  game.Run(0.2);
  EXPECT_EQ(InventoryService::Instance().Coins(), coins);
}

// The server says that there is no gift any more, while it is still being asked for this one.
TEST(SupportGiftServiceTest, AnEarlierQuestionPaysNoGiftThatIsBeingClaimed) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  Count(server, pb::SEND_LOGS_MSG);
  OpenGift(game);
  const int coins = InventoryService::Instance().Coins();
  Count(server, pb::CONSUME_SUPPORT_GIFT_MSG);  // from another phone
  server.Next({.Seconds = 2}, 1, pb::GET_SUPPORT_GIFT_MSG);
  SupportGiftService::Instance().GetSupportGift();
  ClaimGift(game);
  game.Run(3);
  EXPECT_EQ(InventoryService::Instance().Coins(), coins);
}

TEST(SupportGiftServiceTest, LivesForWhichThereIsNoRoomWaitInTheInbox) {
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = server.Settings()});
  InventoryService::Instance().SetItemAmount(InventoryType::Life, 3);
  Count(server, pb::SEND_LOGS_MSG);
  pb::SupportGiftsMeta gift;
  gift.set_life(5);
  SupportGiftService::Instance().ClaimSupportGift(gift, {});
  game.Run(1);
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 5);
  EXPECT_EQ(InboxService::Instance().GetCount(), 3);
}

// Who has written to our helpers leaves the game to read their answer.
TEST(SupportGiftServiceTest, EachReturnToTheGameAsksForAGift) {
  GameServer server;
  HeadlessGame game({.Files = server.Settings()});  // in the first session the login opens the player's data anew
  game.Run(3);
  server.Requests();
  game.Engine().NotifyPause(true);
  game.Frame();
  game.Engine().NotifyPause(false);
  game.Run(1);
  EXPECT_THAT(server.Requests(), testing::Contains(testing::Field(&GameServer::Heard::Types,
                                                                  testing::Contains(pb::GET_SUPPORT_GIFT_MSG))));
}

// The phone has a network, but it leads nowhere.
TEST(SupportGiftServiceTest, WhatHasNeverArrivedIsNotPaidHere) {
  const FreshFolder data;
  {
    GameServer server;
    HeadlessGame game({.Level = 12, .Data = data, .Files = server.Settings()});
    game.Run(2);
  }
  GameServer server(false);
  HeadlessGame game({.Data = data, .Files = server.Settings()});
  game.Run(1);
  const int coins = InventoryService::Instance().Coins();
  pb::SupportGiftsMeta gift;
  gift.set_coin(200);
  bool isAsked = false;
  SupportGiftService::Instance().ClaimSupportGift(gift, {&game.Root(), [&](bool) { isAsked = true; }});
  game.RunUntil([&] { return isAsked; });
  server.Start();
  for (int i = 0; i < 3; ++i) {
    SupportGiftService::Instance().GetSupportGift();
    game.Run(5);
  }
  EXPECT_EQ(InventoryService::Instance().Coins(), coins);
}

TEST(SupportGiftServiceTest, CardsWaitUntilThePlayerTakesPartInTheSeason) {
  GameServer server;
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  game.Run(2);
  server.Next({.Status = 0}, 9, pb::JOIN_COLLECTION_INFO_MSG);
  CollectionWorld::Arrive();
  game.RunUntil([] { return Cards().IsInitialized(); });
  Count(server, pb::SEND_LOGS_MSG);
  pb::SupportGiftsMeta gift;
  gift.set_cardscollectionid(CollectionWorld::Id);
  auto& card = *gift.add_cards();
  card.set_itemid(909);
  card.set_quantity(1);
  SupportGiftService::Instance().ClaimSupportGift(gift, {});
  game.Run(1);
  Count(server, pb::SEND_LOGS_MSG);
  SupportGiftService::Instance().GetSupportGift();
  game.Run(1);
  EXPECT_FALSE(HeadlessGame::TopDialog<SupportGiftDialog>()) << "the next gift would take its place";

  server.Next({}, 0);
  Season().ChooseSeason();  // as each home screen does
  game.RunUntil([] { return Season().CurrentPrestige() == 0; });
  SupportGiftService::Instance().GetSupportGift();
  game.RunUntil([] { return Cards().GetCardAmount(909) == 1; });
}

// Another phone was faster, and the server has yet to say what the album holds.
TEST(SupportGiftServiceTest, CardPacksAreOpenedWhenTheAlbumIsKnown) {
  GameServer server;
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  CollectionWorld::Arrive();
  game.RunUntil([] { return Season().State() == CollectionState::WaitingForTutorial; });
  Season().SawStartDialog();
  game.Run(5);  // the server has heard of it
  Season().Change([](auto&) {});
  PriorityCommandService::Instance().OnFullSyncSent();
  PriorityCommandService::Instance().OnFullSyncEnded(true);
  ASSERT_TRUE(Season().IsSettling());

  const auto count = [] {
    int cards = 0;
    for (const auto& [id, amount] : Cards().GetAllOwnedCards()) cards += amount;
    return cards;
  };
  const int before = count(), coins = InventoryService::Instance().Coins();
  Count(server, pb::SEND_LOGS_MSG);
  pb::SupportGiftsMeta gift;
  gift.set_coin(200);
  gift.set_packscollectionid(CollectionWorld::Id);
  auto& pack = *gift.add_packs();
  pack.set_itemid(int(InventoryType::Pack3));
  pack.set_quantity(1);
  SupportGiftService::Instance().ClaimSupportGift(gift, {});
  game.Run(1);
  EXPECT_EQ(InventoryService::Instance().Coins(), coins + 200) << "they need not wait";
  EXPECT_EQ(count(), before);
  Season().OnFullSync();
  game.RunUntil([&] { return count() == before + 3; });
}
}  // namespace
}  // namespace game
