#include "modes/merge/MergeEventService.h"

#include <Merge/mergeInfoMeta.pb.h>
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "analytics/AnalyticsEventSender.h"
#include "assets/content/AssetManagementService.h"
#include "assets/content/ContentCatalogue.h"
#include "database/dao/InventoryDao.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/desk/DeskAnalyticsLibrary.h"
#include "engine/files/Workers.h"
#include "player/InventoryService.h"
#include "player/UserService.h"
#include "protocol/Messages.h"
#include "tests/support/Kills.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"

namespace game {
namespace {
using testing::ElementsAre;
using Answer = MergeResponseStatus;

// Three steps pay 10, 200 and 3000 coins, the last item 40000. Making 102 throws a gift, which holds a coin.
const std::string Event = R"({"variant_data": {"unlock_level": 25, "initial_energy": 5,
  "main_tree": {"tree_id": 1, "items": [{"item_id": 101}, {"item_id": 102, "scatters": [4010]}, {"item_id": 103}]},
  "rewarded_item_trees": [
    {"tree_id": 3, "tree_type": 3, "items": [{"item_id": 301, "rewards": [{"reward_type": 3000, "amount": 3}]}]},
    {"tree_id": 4, "tree_type": 4, "items": [{"item_id": 401, "rewards": [{"reward_type": 2, "amount": 1}]},
                                             {"item_id": 402, "rewards": [{"reward_type": 2, "amount": 2}]}]}],
  "marathon_rewards": [[{"reward_type": 2, "amount": 10}], [{"reward_type": 2, "amount": 200}],
                       [{"reward_type": 2, "amount": 3000}]],
  "grand_prize_rewards": [{"reward_type": 2, "amount": 40000}],
  "initial_board_data": [null, "102;1;0;0;", "101;2;0;0;", "301;0;0;0;"],
  "generators": [{"generator_id": 1, "thresholds": [{"threshold": 3, "items": [{"item_id": 1010, "weight": 1}]}]}]},
 "energy_conversions": [{"threshold": 0, "rewards": [{"reward_type": 15, "amount": 1}]}]})";
const MergeBoard::IsFree Everywhere;
constexpr glm::ivec2 HalfOpen{1, 6}, Energy{3, 6};

MergeEventService& Merge() {
  return MergeEventService::Instance();
}
int Coins() {
  return InventoryService::Instance().Coins();
}
LiveEvent Arriving(int id = 41) {
  return {.Type = EventType::Merge, .Data = Event, .Id = id, .SecondsLeft = 1000};
}
pb::MergeInfoMeta Record(int64_t eventId = 41) {
  pb::MergeInfoMeta info;
  info.set_eventid(eventId);
  return info;
}
struct MergeWorld : ServiceWorld {
  MergeWorld() {
    Merge().Initialize();
    InventoryService::Instance().SetCurrentLevel(30);
    Arriving().Arrive();
    const auto info = Record();
    Merge().OnAnswer(Answer::Joined, &info, 1);
    Merge().SetMainTutorialAsShown();
    Merge().OnJoinDialogShown();
    CoinsBefore = Coins();
  }
  int Paid() const { return Coins() - CoinsBefore; }
  int CoinsBefore = 0;
};
// The two items that the button has thrown lie in the middle of the lowest row.
void MakeSecondItem() {
  Merge().Generate(Everywhere);
  Merge().Generate(Everywhere);
  Merge().Drop({2, 0}, {3, 0}, Everywhere);
}

TEST(MergeEvent, TheJoinDialogGivesItsEnergyOnce) {
  MergeWorld world;
  EXPECT_EQ(Merge().EnergyCount(), 2) << "with the lesson";
  EXPECT_EQ(Merge().GetLastSeenItemIndex(3), 1) << "energy lies open on the first board";
  Merge().Generate(Everywhere);
  const std::string board = Merge().BoardText();
  Merge().OnJoinDialogShown();
  const auto late = Record();
  Merge().OnAnswer(Answer::AlreadyJoined, &late, 9);
  EXPECT_EQ(Merge().EnergyCount(), 1);
  EXPECT_EQ(Merge().BoardText(), board);
  EXPECT_EQ(Merge().GetMostRecentSyncId(41), 9);
}

TEST(MergeEvent, PaysEachStepOnceAndEndsWithTheLastItem) {
  MergeWorld world;
  EXPECT_THAT(Merge().Generate(Everywhere).Steps, ElementsAre(1));
  EXPECT_TRUE(Merge().Generate(Everywhere).Steps.empty());
  EXPECT_TRUE(Merge().Generate(Everywhere).Story.empty()) << "without energy";
  const auto second = Merge().Drop({2, 0}, {3, 0}, Everywhere);
  EXPECT_THAT(second.Steps, ElementsAre(2));
  EXPECT_THAT(second.NewItems, ElementsAre(401, 102));
  EXPECT_EQ(world.Paid(), 210);
  EXPECT_TRUE(Merge().IsRewardTutorialActive()) << "the first gift came twice";
  EXPECT_THAT(Merge().Claim(Energy).Rewards, ElementsAre(RewardData{InventoryType::MergeEnergy, 3}));
  EXPECT_EQ(Merge().EnergyCount(), 3);
  EXPECT_EQ(Merge().GetEnergyClaimCount(EnergyClaimSource::RewardedItem), 3);
  EXPECT_EQ(Merge().GetEnergyClaimCount(EnergyClaimSource::Total), 5);

  const int boosters = InventoryService::Instance().GetItemAmount(InventoryType::FreezeBooster);
  const auto last = Merge().Drop({3, 0}, HalfOpen, Everywhere);
  EXPECT_TRUE(last.IsEventOver);
  EXPECT_EQ(world.Paid(), 43212) << "the two gifts that lay on the board as well";
  EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::FreezeBooster), boosters + 1);
  const auto finale = Merge().TakeFinale();
  EXPECT_EQ(finale->Taken.size(), 2u);
  EXPECT_EQ(finale->Energy, 3);
  EXPECT_FALSE(Merge().TakeFinale());
  EXPECT_EQ(int(Merge().GetState()), int(MergeState::Finished));
  for (const glm::ivec2 cell : MergeBoard::AllCells()) EXPECT_TRUE(Merge().Claim(cell).Story.empty());
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelWon(3, 0);
  EXPECT_EQ(Merge().EnergyCount(), 0);
  EXPECT_EQ(world.Paid(), 43212);
}

// Whichever write the kill prevents, also of the last merge, the server will hear of exactly what the player has.
TEST(MergeEvent, AKilledGameHasTheWholeMoveOrNothingOfIt) {
  MergeWorld world;
  const Kills kills(world.Folder(), [] {
    MakeSecondItem();
    Merge().Drop({3, 0}, HalfOpen, Everywhere);
  });
  std::vector<int> seen;
  kills.ForEach("ud.lvl0", [&](DatabaseService& database) {
    InventoryDao inventory;
    MergeEventMetaDao records;
    UserPropertiesDao properties;
    PriorityCommandMetaDao commands;
    for (DaoBase* dao : {(DaoBase*)&inventory, (DaoBase*)&records, (DaoBase*)&properties, (DaoBase*)&commands})
      dao->Open(database);
    const auto record = records.GetMetaEntity(41);
    const MergeBoard board(record->BoardData, *Merge().CurrentEventData());
    const int stage = board.Stage();
    constexpr int paid[] = {0, 10, 210, 43212};
    EXPECT_EQ(properties.GetValue<int64_t>("paid_merge_41", 0), stage);
    EXPECT_EQ(inventory.GetInventoryLongAmount(InventoryType::Coin), world.CoinsBefore + paid[stage]);
    EXPECT_EQ(record->IsCompleted, stage == 3);
    const auto isThrown = [&](glm::ivec2 cell) { return board.CanLift(cell) && board.At(cell)->Id == 101; };
    const int thrown = stage > 1 ? 2 : int(std::ranges::count_if(MergeBoard::AllCells(), isThrown));
    EXPECT_EQ(record->EnergyCount, 2 - thrown);
    if (stage > 1)
      for (const auto& command : commands.GetAllEntries())
        EXPECT_THAT(command->Data, testing::HasSubstr(fmt::format(R"("is_completed":{})", stage == 3)));
    if (seen.empty() || seen.back() != stage) seen.push_back(stage);
  });
  EXPECT_THAT(seen, ElementsAre(0, 1, 2, 3));
}

// Otherwise the server's board would bring the gift back, and another phone could open it again.
TEST(MergeEvent, TheServerHearsOfEachOpenedGift) {
  MergeWorld world;
  MakeSecondItem();
  const auto told = [] { return PriorityCommandMetaDao::Instance().GetAllEntries().back()->Data; };
  const std::string before = told();
  const MergeBoard board = Merge().Board();
  const auto gift = std::ranges::find_if(
      MergeBoard::AllCells(), [&](glm::ivec2 cell) { return board.CanLift(cell) && board.At(cell)->Id == 401; });
  EXPECT_FALSE(Merge().Claim(*gift).Rewards.empty());
  EXPECT_NE(told(), before);
}

TEST(MergeEvent, AServerThatIsBehindTakesNothingBack) {
  MergeWorld world;
  MakeSecondItem();
  const std::string board = Merge().BoardText();
  int syncs = 0;
  const auto counting = Merge().OnEventSyncNeeded.Subscribe({&world.Root(), [&] { ++syncs; }});
  auto info = Record();
  for (const Answer status : {Answer::Success, Answer::NeedSync, Answer::News}) Merge().OnAnswer(status, &info, 5);
  Merge().OnFullSync();
  Merge().OnTimeHack();
  EXPECT_EQ(Merge().BoardText(), board);
  EXPECT_EQ(syncs, 0);

  // Another device has played, and has got the rewards of the third step.
  info.set_hasseenjoindialog(true);
  info.set_totalcollectedenergydata("1,30|4,28");
  info.set_energycount(4);
  info.set_boarddata(R"(["103;0;0;;","101;0;0;;"])");
  Merge().OnAnswer(Answer::NeedSync, &info, 6);
  EXPECT_EQ(syncs, 1);
  EXPECT_EQ(Merge().EnergyCount(), 4);
  EXPECT_EQ(Merge().CurrentMeta()->LastSeenEnergyCount, 0) << "the badge tells of it";
  EXPECT_EQ(Merge().CurrentStage(), 3);
  EXPECT_EQ(world.Paid(), 210);
}

TEST(MergeEvent, WhoGivesUpGetsAllThatIsLeft) {
  MergeWorld world;
  MakeSecondItem();
  Merge().FinishEvent();
  EXPECT_EQ(world.Paid(), 210) << "there is still time";
  world.Pass(1000);
  Merge().FinishEvent();
  EXPECT_EQ(world.Paid(), 212);
  const auto finale = Merge().TakeFinale();
  EXPECT_TRUE(finale->GrandPrize.empty());
  EXPECT_EQ(finale->Energy, 3) << "that lay on the board";
  EXPECT_EQ(finale->ConvertedEnergy.RewardType, InventoryType::FreezeBooster);
  Arriving(42).Arrive();
  EXPECT_EQ(Merge().CurrentEventId(), 42);
}

TEST(MergeEvent, AnalyticsHearOfEachStepAndOfWhatWasLeft) {
  MergeWorld world;
  AnalyticsEventSender::Instance().Start();
  MakeSecondItem();
  Merge().Claim(Energy);
  world.Pass(1000);
  Merge().FinishEvent();
  Workers::Instance().WaitUntilIdle();
  std::vector<std::string> told;
  for (const auto& event : DeskAnalyticsLibrary::Instance().Events()) {
    if (!event.Name.starts_with("Merge")) continue;
    const auto data = nlohmann::json::parse(event.Data.value_or("{}"));
    told.push_back(fmt::format("{} {} {}", event.Name, *event.Value,
                               data["merge_info"]["energy_info"]["current_energy_count"].dump()));
    for (const char* more : {"energy_claim_info", "rewarded_items_info", "finish_state"})
      if (data.contains(more)) told.back() += " " + data[more].dump();
  }
  const std::string gift =
      R"({"max_item_id_from_tree":1,"rewarded_item_id":1,"rewarded_item_set_id":4,"trigger_reason":"MergeEventRewardedItemForce"})";
  EXPECT_THAT(
      told,
      ElementsAre(
          R"(MergeEnergyClaim 0 2 {"claimed_energy_amount":2,"claimed_from":"MergeEventInitialEnergyClaim","claimed_rank_or_step":0})",
          "MergeEventStart 0 2", "MergeStageClaim 1 1", "MergeStageClaim 2 0", "MergeItemScatter 2 0",
          R"(MergeEnergyClaim 2 3 {"claimed_energy_amount":3,"claimed_from":"MergeEventRewardedItem","claimed_rank_or_step":1})",
          "MergeForceClaim 2 3 [" + gift + "," + gift + "]", R"(MergeEventResult 2 3 "-1")"));
}

// The event's pictures are gone with it, and the player was away.
TEST(MergeEvent, ALostEventIsSettledAndTheNextOneBegins) {
  MergeWorld world;
  AssetManagementService::Instance().InitializeCatalog(DLCCatalogType::Feature, std::make_shared<ContentCatalogue>());
  MakeSecondItem();
  Merge().OnMainSceneInitialize();
  EXPECT_EQ(world.Paid(), 210);
  world.Pass(1000);
  EXPECT_EQ(int(Merge().GetState()), int(MergeState::WaitingForDLC));
  Arriving(42).Arrive();
  EXPECT_EQ(Merge().CurrentEventId(), 41) << "there is still something to get";
  Merge().OnMainSceneInitialize();
  EXPECT_EQ(world.Paid(), 212);
  EXPECT_EQ(Merge().CurrentEventId(), 42);
}
}  // namespace
}  // namespace game
