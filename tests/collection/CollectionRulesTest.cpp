#include <gmock/gmock.h>

#include "database/dao/PriorityCommandMetaDao.h"
#include "player/ClaimService.h"
#include "tests/collection/CollectionWorld.h"
#include "tests/support/Kills.h"

namespace game {
namespace {
using enum InventoryType;
using enum CollectionState;
using testing::ElementsAre;
using testing::SizeIs;

int Coins() {
  return InventoryService::Instance().Coins();
}
CollectionPackOpeningResult Open(InventoryType pack) {
  ClaimService::Instance().ClaimReward({pack, 1}, [] {}, {.Reason = ClaimReason{"Test"}});
  const auto opened = CardPacks::Instance().TakeOpened("Test");
  return opened.empty() ? CollectionPackOpeningResult() : opened.front();
}
// The album as the game would tell it to the server now.
CollectionAlbum Reported() {
  SetCollectionInfoCommand command;
  for (const auto& row : PriorityCommandMetaDao::Instance().GetAllEntries())
    if (row->Type == PriorityCommandType::SetCollectionInfoCommand) EXPECT_TRUE(command.Deserialize(row->Data));
  return AlbumOf(command.State());
}

struct StateCase {
  const char* Name;
  CollectionAlbum Album;
  int Level;
  int64_t Seconds;  // since the season began
  CollectionState State;
};
const StateCase States[] = {
    {"too young", {.HasSeenStartDialog = true}, 34, 0, WaitingForLevelRequirement},
    {"the first season ever", {.IsWaitingForTutorial = true}, 35, 0, WaitingForTutorial},
    {"a later one", {}, 35, 0, WaitingForStart},
    {"played", {.HasSeenStartDialog = true}, 40, 9000, Playing},
    {"over before it began", {}, 40, 10001, Finished},
    {"over", {.HasSeenStartDialog = true}, 40, 10001, WaitingForFinish},
    {"over, with the last prize to be had",
     {.Cards = CollectionWorld::Sets(15), .Stage = 1, .HasSeenStartDialog = true},
     40,
     10001,
     Playing},
    {"all done", {.Stage = 1, .IsCompleted = true, .HasSeenStartDialog = true}, 40, 0, Completed},
    {"all done, and over", {.Stage = 1, .IsCompleted = true, .HasSeenStartDialog = true}, 40, 10001, Finished}};

TEST(Collection, HasAStateForEachMoment) {
  for (const auto& [name, album, level, seconds, state] : States) {
    CollectionWorld world(album, level);
    world.Pass(seconds);
    EXPECT_EQ(int(Season().State()), int(state)) << name;
  }
}

TEST(Collection, APackIsInTheAlbumAtOnceAndToldWithOneReport) {
  CollectionWorld world({.Cards = {{101, 1}}, .HasSeenStartDialog = true});
  EXPECT_TRUE(CardPacks::Instance().CanBeWon());
  EXPECT_EQ(CardPacks::Instance().CardsIn(PackGold), 6);
  std::set<int> drawn;
  for (const auto& card : Open(Pack6).Cards) drawn.insert(card.Id);
  EXPECT_THAT(drawn, SizeIs(6)) << "none twice";
  auto album = CollectionAlbum{.Cards = {{101, 1}}}.Cards;
  for (const int card : drawn) ++album[card];
  EXPECT_EQ(Cards().GetAllOwnedCards(), album);
  EXPECT_EQ(Reported().Cards, album);
  EXPECT_THAT(PriorityCommandMetaDao::Instance().GetAllEntries(), SizeIs(1));
}

TEST(Collection, BringsTheBestMissingCardForAWildCardAndAfterBadLuck) {
  // Two golden cards are missing. One of them is the last of its set.
  CollectionWorld world(
      {.Cards = CollectionWorld::Sets(15, {109, 208, 209}), .PityPackCounter = 2, .HasSeenStartDialog = true});
  const auto wild = Open(WildCard);
  EXPECT_THAT(wild.Cards, ElementsAre(CollectionPackOpeningResult::Card{109, true}));
  EXPECT_THAT(wild.CompletedSets, ElementsAre(CollectionPackOpeningResult::CompletedSet{1, 8}));
  EXPECT_EQ(Season().PityPackCounter(), 2);
  EXPECT_EQ(Open(PackGold).Cards.back(), (CollectionPackOpeningResult::Card{209, true}));
  EXPECT_EQ(Season().PityPackCounter(), 0);
}

TEST(Collection, ASetIsPaidOnceWhateverTheServerSays) {
  CollectionWorld world({.Cards = CollectionWorld::Sets(1, {109}), .HasSeenStartDialog = true});
  const int before = Coins();
  while (!Cards().CheckAllCardsInSetOwned(SetId(1))) Open(WildCard);
  EXPECT_TRUE(Season().IsSetWaiting(SetId(1)));
  EXPECT_EQ(Coins(), before + 100) << "before anybody celebrates it";
  EXPECT_TRUE(Season().OnSetCompletedAnimationStarted(SetId(1)));
  EXPECT_FALSE(Season().OnSetCompletedAnimationStarted(SetId(1)));
  EXPECT_EQ(Coins(), before + 100);

  Season().OnCardSent(CollectionWorld::Id, 109, 5);
  while (!Cards().CheckAllCardsInSetOwned(SetId(1))) Open(WildCard);
  EXPECT_FALSE(Season().IsSetWaiting(SetId(1))) << "torn open and completed again";
}

TEST(Collection, TheEndOfAStagePaysAllThatWasLeftAndBeginsTheNext) {
  auto cards = CollectionWorld::Sets(15, {1509});
  cards[101] = 3;  // two ducks
  CollectionWorld world({.Cards = cards, .Ducks = 5, .HasSeenStartDialog = true});
  EXPECT_FALSE(Season().ClaimPrestigeCompletionRewards());
  const int before = Coins();
  EXPECT_TRUE(Open(WildCard).IsAlbumFull);
  const auto end = Season().ClaimPrestigeCompletionRewards();
  ASSERT_TRUE(end);
  EXPECT_TRUE(end->HasFreePack);
  EXPECT_EQ(Coins(), before + 5000 + 400) << "the last set, too";
  EXPECT_EQ(Season().CurrentPrestige(), 1);
  EXPECT_FALSE(Season().ClaimPrestigeCompletionRewards());
  const auto free = CardPacks::Instance().TakeOpened(CollectionService::StageStartClaim);
  ASSERT_THAT(free, SizeIs(1));
  EXPECT_THAT(Cards().GetAllOwnedCards(), SizeIs(free[0].Cards.size()));
  EXPECT_EQ(Season().GetZombieDuckAmount(), 7);
  EXPECT_EQ(Reported().Stage, 1);
}

TEST(Collection, DucksAreTakenFromGoldenDoublesFirstAndGiveChange) {
  struct Case {
    const char* Name;
    std::map<int, int> Cards;
    int Ducks;
    std::map<int, int> Left;  // without what the chest brings
    int DucksLeft;
  };
  // 101 has 1 duck, 103 has 2, 107 has 4 and 109, a golden one, 5.
  for (const auto& [name, cards, ducks, left, ducksLeft] :
       {Case{"loose ducks are enough", {{109, 2}}, 300, {{109, 2}}, 50},
        Case{"doubles fill up", {{109, 2}, {103, 81}}, 100, {{109, 1}, {103, 11}}, 0},
        Case{"the last one is worth too much", {{109, 2}, {107, 2}}, 237, {{109, 1}, {107, 1}}, 1},
        Case{"of which there are most, then the smaller ones", {{103, 3}, {107, 3}}, 242, {{103, 1}, {107, 2}}, 0},
        Case{"too few", {{109, 2}}, 239, {{109, 2}}, 239}}) {
    CollectionWorld world({.Cards = cards, .Ducks = ducks, .HasSeenStartDialog = true});
    const int before = DuckChestService::Instance().GetTotalDuckCount();
    const bool isOpen = DuckChestService::Instance().TryOpen(DuckChestType::Green);
    EXPECT_EQ(isOpen, before >= 250) << name;
    auto now = Cards().GetAllOwnedCards();
    for (const auto& pack : CardPacks::Instance().TakeOpened(DuckChestService::ClaimOf(DuckChestType::Green)))
      for (const auto& card : pack.Cards)
        if (--now[card.Id] == 0) now.erase(card.Id);
    EXPECT_EQ(now, left) << name;
    EXPECT_EQ(Season().GetZombieDuckAmount(), ducksLeft) << name;
  }
}

TEST(Collection, EndsWithAllThatWasWonAndGoesOnWithTheNextSeason) {
  CollectionWorld world({.Cards = CollectionWorld::Sets(1, {109}), .HasSeenStartDialog = true});
  const int before = Coins();
  while (!Season().IsSetWaiting(SetId(1))) Open(WildCard);
  EXPECT_EQ(Coins(), before + 100);
  world.Pass(10001);
  CollectionWorld::Arrive(42);
  EXPECT_EQ(int(Season().State()), int(WaitingForFinish));
  EXPECT_THAT(Open(Pack4).Cards, SizeIs(0)) << "it is owed";
  Season().FinishCurrentCollection();
  EXPECT_EQ(Season().CurrentCollectionId(), 42);
  EXPECT_EQ(int(Season().State()), int(WaitingForJoin));
  CollectionWorld::Answer(CollectionResponseStatus::Joined, {}, 1, 42);
  EXPECT_EQ(int(Season().State()), int(WaitingForStart));
  Season().SawStartDialog();
  CardPacks::Instance().OpenOwed();
  EXPECT_THAT(CardPacks::Instance().TakeOpened(CollectionService::StartClaim), SizeIs(1));
  EXPECT_THAT(CardPacks::Instance().TakeOpened(CardPacks::OwedPacks), SizeIs(1));
}

TEST(Collection, AKillLeavesRewardAndMarkTogether) {
  CollectionWorld world({.Cards = CollectionWorld::Sets(15), .HasSeenStartDialog = true});
  const int before = Coins();
  const Kills kills(world.Folder(), [] { Season().ClaimPrestigeCompletionRewards(); });
  kills.ForEach("ud.lvl0", [&](DatabaseService& database) {
    const auto number = [&](const char* query) { return std::get<int64_t>(database.ExecuteObjectQuery(query)); };
    const bool isOver = number("SELECT prestige_counter FROM collection_meta") == 1;
    EXPECT_EQ(number("SELECT amount FROM inventory WHERE id=2"), before + (isOver ? 5000 : 0));
    EXPECT_EQ(number("SELECT COUNT(*) FROM collection_card"), isOver ? 4 : 135);
  });
}

// The card must go in the same moment in which the game notes that the server has an album without it. Otherwise the
// card would look as if it had been won since.
TEST(Collection, ASentCardDoesNotComeBackAfterAKill) {
  CollectionWorld world({.Cards = {{101, 2}}, .HasSeenStartDialog = true});
  const Kills kills(world.Folder(), [] { Season().OnCardSent(CollectionWorld::Id, 101, 5); });
  std::set<std::pair<int64_t, std::string>> seen;  // how many cards, and the album that the server has
  kills.ForEach("ud.lvl0", [&](DatabaseService& database) {
    seen.emplace(
        SqlInteger(database.ExecuteObjectQuery("SELECT SUM(amount) FROM collection_card")),
        SqlText(database.ExecuteObjectQuery("SELECT value FROM user_properties WHERE key='collection_accepted'")));
  });
  EXPECT_THAT(seen, SizeIs(2));
}
}  // namespace
}  // namespace game
