#include <gtest/gtest.h>

#include <random>

#include "backend/PriorityCommandService.h"
#include "collection/season/AlbumMemory.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "player/CardPacks.h"
#include "player/ClaimService.h"
#include "player/PaidClaims.h"
#include "social/chat/gifts/TeamGift.h"
#include "tests/collection/CollectionWorld.h"

namespace game {
namespace {
int CardsIn(const std::map<int, int>& cards) {
  int sum = 0;
  for (const auto& [id, amount] : cards) sum += amount;
  return sum;
}

// The server's side of one player, with a line that loses answers.
struct Server {
  CollectionAlbum Album;
  int SyncId = 1;

  // Takes the newest state that this device wants to tell, as if the backend had sent it. False if there is none.
  bool Hear(bool isAnswerLost) {
    SetCollectionInfoCommand command;
    auto& rows = PriorityCommandMetaDao::Instance();
    const auto waiting = rows.GetAllEntries();
    if (waiting.empty()) return false;
    EXPECT_TRUE(command.Deserialize(waiting.back()->Data));
    AlbumMemory::AddSent(command.State());
    const bool isInTime = Season().GetMostRecentSyncId(CollectionWorld::Id) == SyncId;
    if (isInTime) {
      Album = AlbumOf(command.State());
      ++SyncId;
    }
    if (isAnswerLost) return true;
    for (const auto& row : waiting) rows.DeleteEntity(row);
    if (isInTime) AlbumMemory::SetAccepted(command.State());
    CollectionWorld::Answer(isInTime ? CollectionResponseStatus::Success : CollectionResponseStatus::NeedSync, Album,
                            SyncId);
    return true;
  }
};

TEST(Collection, TwoDevicesOnBadLinesLoseAndDoubleNoCard) {
  for (unsigned seed = 0; seed < 6; ++seed) {
    std::mt19937 random(seed);
    const auto isOneOf = [&](unsigned many) { return random() % many == 0; };
    CollectionWorld world({.HasSeenStartDialog = true});
    Server server{{.HasSeenStartDialog = true}};
    int won = 0;
    for (int i = 0; i < 60; ++i) {
      if (isOneOf(2)) {
        ClaimService::Instance().ClaimReward({InventoryType::Pack3, 1}, [] {}, {.Reason = ClaimReason{"Test"}});
        won += 3;
      }
      const bool isLost = isOneOf(3);
      server.Hear(isLost);
      // The other device wins a card while this one knows the server's album.
      if (!isLost && isOneOf(3)) {
        ++server.Album.Cards[int(101 + random() % 9)];
        ++server.SyncId;
        ++won;
      }
    }
    while (server.Hear(false)) {
    }
    CollectionWorld::Answer(CollectionResponseStatus::NeedSync, server.Album, server.SyncId);
    EXPECT_EQ(CardsIn(Cards().GetAllOwnedCards()), won) << "with seed " << seed;
    EXPECT_EQ(CardsIn(server.Album.Cards), won) << "with seed " << seed;
  }
}

// The other phone's inventory replaces this one's, and lacks the prizes that only this phone has won.
TEST(Collection, CardsGiveWayWithTheirPrizesWhereAnotherPhoneWasFaster) {
  const CollectionAlbum known{.Cards = CollectionWorld::Sets(1, {109}), .HasSeenStartDialog = true};
  CollectionWorld world(known);
  const auto completeSet = [] {
    Season().Change([](auto&) { Cards().AddCards(std::array{109}); });
    return Season().OnSetCompletedAnimationStarted(SetId(1));
  };
  EXPECT_TRUE(completeSet());

  auto& stored = PriorityCommandService::Instance();
  stored.OnFullSyncSent();
  ClaimService::Instance().ClaimReward({InventoryType::Pack3, 1}, [] {}, {.Reason = ClaimReason{"Test"}});
  stored.OnFullSyncEnded(true);
  EXPECT_EQ(Season().State(), CollectionState::WaitingForJoin);
  EXPECT_EQ(Season().GetMostRecentSyncId(CollectionWorld::Id), -1) << "the server shall tell all";
  CollectionWorld::Answer(CollectionResponseStatus::NeedSync, known, 1);
  EXPECT_EQ(Cards().GetAllOwnedCards(), known.Cards);
  EXPECT_FALSE(Season().IsCardNewlyAcquired(109)) << "the album tells of no card that has gone";

  CardPacks::Instance().OpenOwed();
  EXPECT_EQ(CardsIn(Cards().GetAllOwnedCards()), CardsIn(known.Cards) + 3) << "what came meanwhile is still his";
  EXPECT_TRUE(completeSet()) << "it can be won again";
}

// The server has heard of the last card, and the player has not seen the set completed yet.
TEST(Collection, ASetIsStillCelebratedWhereTheServerHasIt) {
  CollectionWorld world({.Cards = CollectionWorld::Sets(1, {109}), .HasSeenStartDialog = true});
  Season().Change([](auto&) { Cards().AddCards(std::array{109}); });
  auto& stored = PriorityCommandService::Instance();
  stored.OnFullSyncSent();
  stored.OnFullSyncEnded(true);
  EXPECT_FALSE(Season().OnSetCompletedAnimationStarted(SetId(1))) << "nobody knows yet what counts";
  const int coins = InventoryService::Instance().Coins();
  CollectionWorld::Answer(CollectionResponseStatus::NeedSync,
                          {.Cards = CollectionWorld::Sets(1), .HasSeenStartDialog = true}, 1);
  EXPECT_TRUE(Season().OnSetCompletedAnimationStarted(SetId(1)));
  EXPECT_EQ(InventoryService::Instance().Coins(), coins) << "the server had its prize, too";
}

// The pack is opened once the server has said what the album holds.
TEST(Collection, ATeamsGiftStaysACardPackWhileAFullSyncIsOnItsWay) {
  CollectionWorld world;
  Season().Change([](auto&) { Cards().AddCards(std::array{109}); });
  PriorityCommandService::Instance().OnFullSyncSent();
  TeamGiftData gift{ChatSender()};
  gift.From = TeamGiftData::Source::Collection;
  gift.Sent = {InventoryType::Pack3, 1};
  Season().ChooseSeason();
  EXPECT_EQ(gift.Reward(), gift.Sent);
}

// An earlier version of the game paid a set with its celebration, which is still to come after the update.
TEST(Collection, ASetOfAnEarlierVersionIsPaidWhateverHappensBeforeItsCelebration) {
  const CollectionAlbum whole{.Cards = CollectionWorld::Sets(1), .HasSeenStartDialog = true};
  const auto hear = [&] { CollectionWorld::Answer(CollectionResponseStatus::NeedSync, whole, 2); };
  const auto loseToOtherPhone = [&](CollectionWorld&) {
    PriorityCommandService::Instance().OnFullSyncSent();
    PriorityCommandService::Instance().OnFullSyncEnded(true);
    hear();
  };
  const auto endSeason = [](CollectionWorld& world) {
    world.Pass(10001);
    Season().FinishCurrentCollection();
  };
  const std::pair<const char*, std::function<void(CollectionWorld&)>> stories[] = {
      {"nothing", [](auto&) {}},
      {"the server tells of its cards", [&](auto&) { hear(); }},
      {"another phone was faster", loseToOtherPhone},
      {"the season ends", endSeason}};
  for (const auto& [name, story] : stories) {
    CollectionWorld world({.Cards = CollectionWorld::Sets(1, {109}), .HasSeenStartDialog = true});
    Season().Change([](auto&) { Cards().AddCards(std::array{109}); });
    PaidClaims("collection", CollectionWorld::Id).Keep(0);
    const int coins = InventoryService::Instance().Coins();
    story(world);
    Season().OnSetCompletedAnimationStarted(SetId(1));
    hear();
    EXPECT_FALSE(Season().IsSetWaiting(SetId(1))) << name;
    EXPECT_EQ(InventoryService::Instance().Coins(), coins + 100) << name;
  }
}
}  // namespace
}  // namespace game
