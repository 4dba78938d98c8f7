// The season pass: what is reached, claimed and bought is the player's, once, with two phones and on bad lines.
#include <getPassStateResponseMessage.pb.h>
#include <gmock/gmock.h>
#include <joinPassResponseMessage.pb.h>
#include <messageTypes.pb.h>
#include <setPassStateMessage.pb.h>
#include <setPassStateResponseMessage.pb.h>

#include "database/dao/InventoryDao.h"
#include "engine/desk/DeskStore.h"
#include "foundation/scopes/Scenes.h"
#include "gameplay/dialogs/EgoTimeDialog.h"
#include "gameplay/hud/GameplayUIService.h"
#include "player/InventoryService.h"
#include "player/LifeService.h"
#include "player/PremiumPass.h"
#include "player/UserService.h"
#include "shop/claim/BasePurchaseFlowController.h"
#include "shop/claim/PurchaseResultDialog.h"
#include "shop/claim/ShopLoadingView.h"
#include "shop/list/ShopEntryBase.h"
#include "shop/pass/RivetPassInfoDialog.h"
#include "shop/pass/RivetPassInitialRewardsDialog.h"
#include "shop/pass/RivetPassPurchaseCompletedDialog.h"
#include "shop/pass/RivetPassPurchaseFlow.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/ServiceWorld.h"
#include "tools/live/GameServer.h"
#include "ui/flow/FlowTaskService.h"
#include "ui/flow/MainSceneFlowTaskOrder.h"

namespace game {
namespace {
using enum RivetPassEventState;
using enum PassPathType;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int Id = 41;

// Coins everywhere: 1, 2, 4 on the free path, 100, 200, 400 on the premium one.
std::string PassJson(const std::string& targets = "[0, 3, 5]", const std::string& extra = "") {
  const auto path = [](int first) {
    return fmt::format(
        R"([{{"rewards": [{{"reward_type": 2, "amount": {}}}]}}, {{"rewards": [{{"reward_type": 2, "amount": {}}}]}},
                         {{"rewards": [{{"reward_type": 2, "amount": {}}}]}}])",
        first, 2 * first, 4 * first);
  };
  return fmt::format(R"({{"targets": {}, "free_rewards": {}, "pass_rewards": {}{}}})", targets, path(1), path(100),
                     extra);
}
const std::string ExtraSteps = R"(, "extra_targets": [10, 20], "repeat_last_reward": true,
    "extra_rewards": [{"chest_type": 5, "rewards": [{"reward_type": 2, "amount": 7}]},
                      {"chest_type": 6, "rewards": [{"reward_type": 2, "amount": 9}]}])";

RivetPassEventService& Season() {
  return RivetPassEventService::Instance();
}
int Coins() {
  return InventoryService::Instance().Coins();
}
LiveEvent PassEvent() {
  return {.Type = EventType::RivetPass, .Data = PassJson(), .Id = Id, .SecondsLeft = 1000};
}
RivetPassMetaDao::Row Join(int progress = 0, int id = Id) {
  const auto record = std::make_shared<RivetPassMetaEntity>(
      RivetPassMetaEntity{.Id = id, .TotalProgress = progress, .LastDialogSeenLevel = 40});
  RivetPassMetaDao::Instance().InsertOrUpdateEntity(record);
  return record;
}
void WinLevel(int stars) {
  UserService::Instance().OnLevelStart();
  UserService::Instance().OnLevelWon(stars, 0);
}
// What the server says of the player.
void Hear(int progress, int64_t freeClaims, bool isPremium) {
  pb::GetPassStateResponseMessage answer;
  auto& state = *answer.mutable_statemetadata();
  state.set_progress(progress);
  state.set_freeclaimstate(freeClaims);
  state.set_passactivated(isPremium);
  Season().OnStateReceived(Id, answer);
}
// The server confirms what it was told.
void Agree() {
  const auto record = Season().CurrentMeta();
  pb::SetPassStateMessage told;
  told.set_passid(record->Id);
  told.set_progress(record->TotalProgress);
  told.set_freeclaimstate(record->FreeClaimStates);
  told.set_passclaimstate(record->PremiumClaimStates);
  told.set_passactivated(record->IsPremium);
  Season().OnStateStored(told, {});
}

void TapWayOut(HeadlessGame& game) {
  game.Tap(*DialogService::Instance().DialogContainer().GetInTree<ShopLoadingView>()->Object().Find("Close"));
}

struct PassWorld : ServiceWorld {
  explicit PassWorld(int level = 40) {
    LifeService::Instance().Initialize();
    Season().Initialize();
    InventoryService::Instance().SetCurrentLevel(level);
  }
};

TEST(SeasonPass, StarsLeadFromRivetToRivet) {
  const RivetPassData plain(PassJson("[10, 20, 30]")), extra(PassJson("[10, 20, 30]", ExtraSteps));
  const struct {
    const RivetPassData& Data;
    int Progress;
    RivetPassData::Place Place;
    int Target;
  } cases[] = {{plain, 0, {0, 0}, 10},       {plain, 35, {2, 5}, 30}, {plain, 59, {2, 29}, 30},
               {plain, 60, {3, 0}, 0},       {extra, 60, {3, 0}, 10}, {extra, 60 + 75, {7, 5}, 20},
               {extra, 60 + 190, {13, 0}, 0}};
  for (const auto& [data, progress, place, target] : cases) {
    EXPECT_EQ(data.PlaceOf(progress), place) << progress;
    EXPECT_EQ(data.Target(place.Step), target) << progress;
  }
  EXPECT_EQ(extra.Reward(PassPathType::Extra, 9).Rewards.front().Amount, 9) << "the last one comes again";
}

TEST(SeasonPass, OneThatCannotBePlayedNeverTakesThePlaceOfTheRunningOne) {
  PassWorld world;
  PassEvent().Arrive();
  Join();
  for (const std::string& data : {std::string("null"), std::string("{}"), PassJson("[0, 3]"), PassJson("[0, 3, -1]"),
                                  PassJson("[0, 3, \"x\"]")}) {
    world.ExpectError("Could not parse");
    LiveEvent broken = PassEvent();
    broken.Data = data;
    broken.Arrive();
    EXPECT_EQ(Season().GetState(), Playing) << data;
  }
}

TEST(SeasonPass, ItsStateFollowsFromWhatIsStored) {
  constexpr int notJoined = -1, notJoinedToo = -2;  // the server has said so
  const struct {
    int Level, Progress;
    int64_t FreeClaims, PremiumClaims;
    int Passed;  // seconds
    RivetPassEventState State;
  } cases[] = {{40, notJoined, 0, 0, 0, WaitingForMeta},
               {32, notJoinedToo, 0, 0, 0, WaitingForLevelRequirement},
               {33, notJoinedToo, 0, 0, 0, WaitingForJoin},
               {33, notJoinedToo, 0, 0, 1000, NotAvailable},
               {40, 7, 0, 0, 0, Playing},
               {40, 8, 7, 0, 0, CompletedAllSteps},
               {40, 8, 7, 7, 0, Completed},
               {40, 7, 0, 0, 1000, WaitingForFinishedDialog},
               {40, 7, 3, 0, 1000, Finished}};
  for (const auto& [level, progress, free, premium, passed, state] : cases) {
    PassWorld world(level);
    PassEvent().Arrive();
    if (progress >= 0) {
      const auto record = Join(progress);
      record->FreeClaimStates = free;
      record->PremiumClaimStates = premium;
    } else if (progress == notJoinedToo) {
      pb::GetPassStateResponseMessage answer;
      answer.set_status(1);
      Season().OnStateReceived(Id, answer);
    }
    world.Pass(passed);
    EXPECT_EQ(Season().GetState(), state) << level << ' ' << progress << ' ' << free << ' ' << passed;
  }
}

TEST(SeasonPass, EachRewardIsClaimedOnceAndPremiumOnesOnlyByWhoHasThePass) {
  PassWorld world;
  PassEvent().Arrive();
  Join();
  WinLevel(3);
  const int before = Coins();
  EXPECT_THAT(Season().ClaimReward(Free, 2), IsEmpty()) << "not reached";
  EXPECT_THAT(Season().ClaimReward(Premium, 1), IsEmpty()) << "not bought";
  EXPECT_THAT(Season().ClaimReward(Free, 1), ElementsAre(RewardData{InventoryType::Coin, 2}));
  EXPECT_THAT(Season().ClaimReward(Free, 1), IsEmpty());
  EXPECT_TRUE(Season().ActivatePremiumPass());
  EXPECT_THAT(Season().ClaimReward(Premium, 0), IsEmpty()) << "stands for the pass itself";
  EXPECT_THAT(Season().ClaimReward(Premium, 1), ElementsAre(RewardData{InventoryType::Coin, 200}));
  EXPECT_EQ(Coins(), before + 202);
}

TEST(SeasonPass, WhoBuysItHasEightLivesAtOnce) {
  PassWorld world;
  PassEvent().Arrive();
  Join();
  int lives = 0;
  const auto changed = PremiumPass::Instance().Changed.Subscribe(
      {&world.Root(), [&] { lives = LifeService::Instance().CurrentLifeAmount(); }});
  EXPECT_TRUE(Season().ActivatePremiumPass());
  world.Frame();
  world.Frame();
  EXPECT_EQ(lives, 8) << "before anybody hears of it";
  EXPECT_FALSE(Season().ActivatePremiumPass()) << "there is nothing more that it could open";
}
TEST(SeasonPass, ItsLivesCountAlsoWhereAPhoneHearsOfThemFirst) {
  PassWorld world;
  PassEvent().Arrive();
  Join();
  InventoryDao::Instance().SetItemAmount(InventoryType::Life, 8, true);
  LifeService::Instance().OnFullSync();
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 5);
  Hear(0, 0, true);
  EXPECT_EQ(LifeService::Instance().GetLivesNeededToFull(), 0) << "nobody pays for lives that he has";
}

// An earlier version may have stored one.
TEST(SeasonPass, OneWithoutAnIdHidesNoOther) {
  PassWorld world;
  PassEvent().Arrive();
  const auto broken = std::make_shared<RivetPassEventEntity>(*RivetPassEventDao::Instance().GetActiveEntry());
  broken->Id = 0;
  broken->FinishTime += 3600;
  RivetPassEventDao::Instance().InsertEntity(broken);
  EXPECT_EQ(RivetPassEventDao::Instance().GetActiveEntry()->Id, Id);
  RivetPassEventDao::Instance().DeleteByPrimaryKey(Id);
  EXPECT_FALSE(Season().ActivatePremiumPass()) << "nobody pays for what he cannot play";
}

// The pass ends while the player is paying, or the store delivers late.
TEST(SeasonPass, APaidPassIsNeverLost) {
  PassWorld world;
  EXPECT_FALSE(Season().ActivatePremiumPass()) << "the store keeps it for the next one";
  PassEvent().Arrive();
  EXPECT_TRUE(Season().ActivatePremiumPass()) << "before the server has said that he takes part";
  EXPECT_TRUE(PremiumPass::IsActive());

  PassWorld later;
  PassEvent().Arrive();
  Join(3);
  later.Pass(2000);
  EXPECT_TRUE(Season().ActivatePremiumPass());
  const int before = Coins();
  Season().OnMainSceneInitialize();
  EXPECT_EQ(Season().GetState(), WaitingForFinishedDialog);
  Season().FinishPass();
  EXPECT_EQ(Coins(), before + 1 + 2 + 200) << "its last rewards come from both paths";
}

TEST(SeasonPass, WhatTheServerHasNotHeardYetIsJoinedWithWhatItKnows) {
  PassWorld world;
  PassEvent().Arrive();
  Join(3);
  Season().ClaimReward(Free, 0);
  Season().ActivatePremiumPass();
  Hear(5, 2, false);  // an answer from before, and another phone
  const auto record = Season().CurrentMeta();
  EXPECT_TRUE(record->IsPremium);
  EXPECT_EQ(record->FreeClaimStates, 3);
  EXPECT_EQ(record->TotalProgress, 5);
  Hear(2, 0, false);
  EXPECT_EQ(record->TotalProgress, 5);
  Agree();
  Hear(4, 0, false);  // from now on its word counts, but nothing is paid twice
  EXPECT_FALSE(record->IsPremium);
  EXPECT_EQ(record->TotalProgress, 4);
  EXPECT_EQ(record->FreeClaimStates, 3);
}

TEST(SeasonPass, AtItsEndAllThatIsLeftIsPaidAndTheNextOneBegins) {
  PassWorld world;
  PassEvent().Arrive();
  Join(3);
  world.Pass(1000);
  LiveEvent next = PassEvent();
  next.Id = Id + 1;
  next.Arrive();
  EXPECT_EQ(Season().CurrentEventId(), Id) << "it still owes him something";
  const int before = Coins();
  Season().FinishPass();
  Season().FinishPass();
  EXPECT_EQ(Coins(), before + 3);
  EXPECT_EQ(Season().CurrentEventId(), Id + 1);
}

// Otherwise the player's next phone would pay the rewards once more.
TEST(SeasonPass, TheServerHearsOfTheLastRewardsAlthoughItHasMissedAnAnswer) {
  GameServer server;
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  game.Run(2);
  PassEvent().Arrive();
  game.RunUntil([] { return Season().GetState() == WaitingForTutorial; });
  Season().OnInfoDialogExplained();
  server.Next({.Status = 0}, 1, pb::SET_PASS_STATE_MSG);
  WinLevel(3);
  game.Run(0.5);
  const auto pass = Season().CurrentPass();
  pass->FinishTime = 1;
  RivetPassEventDao::Instance().UpdateEntity(pass);
  Season().FinishPass();
  ASSERT_EQ(Season().CurrentEventId(), 0);
  game.RunUntil([] { return RivetPassMetaDao::Instance().GetMetaEntity(Id)->SyncState == SyncState::Synced; });
  EXPECT_EQ(server.Said<pb::SetPassStateMessage>(pb::SET_PASS_STATE_MSG).freeclaimstate(), 3);
}

TEST(SeasonPass, AnInvitationIsAnsweredOnceAndAgainAfterARefusal) {
  GameServer server;
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  game.Run(2);
  const auto joins = [&] {
    int count = 0;
    for (const auto& request : server.Requests()) count += int(std::ranges::count(request.Types, pb::JOIN_PASS_MSG));
    return count;
  };
  pb::JoinPassResponseMessage answer;
  answer.set_status(7);
  server.Reply(pb::JOIN_PASS_MSG, answer);
  PassEvent().Arrive();
  game.Run(2);
  EXPECT_EQ(joins(), 1);
  answer.set_status(1);
  answer.mutable_statemetadata()->set_id(Id);
  server.Reply(pb::JOIN_PASS_MSG, answer);
  Scenes::Instance().OpenMainScene();
  game.RunUntil([] { return Season().GetState() == WaitingForTutorial; });
  game.Run(1);
  EXPECT_EQ(joins(), 1);
}

TEST(SeasonPass, WhoHasLeftTheGameDuringTheLessonIsInvited) {
  PassWorld world;
  PassEvent().Arrive();
  Join()->IsWaitingForTutorial = true;
  const auto isInvited = [] {
    Season().OnMainSceneInitialize();
    const auto& home = FlowTaskService::Instance().Lane(FlowTaskLaneType::MainScene);
    return bool(home.Find(int(MainSceneFlowTaskOrder::RivetPassJoin), {.Upcoming = true}));
  };
  EXPECT_FALSE(isInvited()) << "the lesson leads him there";
  Season().SetTutorialAsShown();
  EXPECT_TRUE(isInvited());
}

// The answer to the payment is lost, and the store delivers again at the next home screen.
TEST(SeasonPass, APurchaseThatComesLateIsCelebratedAtHome) {
  GameServer server;
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  game.Run(2);
  PassEvent().Arrive();
  game.RunUntil([] { return Season().GetState() == WaitingForTutorial; });
  Season().OnInfoDialogExplained();
  server.Next({.Status = 0}, 1, pb::VALIDATE_PAYMENT_MSG);
  BuyPremiumPass("test");
  game.TapInDialog("Content/Buy");
  const auto closeResult = [&] {
    game.RunUntil([] { return HeadlessGame::TopDialog<PurchaseResultDialog>(); });
    game.TapInDialog("Content/Continue");
  };
  closeResult();
  EXPECT_FALSE(Season().IsPremium());
  Scenes::Instance().OpenMainScene();
  closeResult();
  game.RunUntil([] { return HeadlessGame::TopDialog<RivetPassInitialRewardsDialog>(); });
  EXPECT_TRUE(Season().IsPremium());
}

// From the invitation to the golden side, as a player does it.
TEST(SeasonPass, IsJoinedClaimedAndBoughtAtHome) {
  GameServer server;
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  game.Run(2);
  PassEvent().Arrive();
  game.RunUntil([] { return Season().GetState() == WaitingForTutorial; });
  const int before = Coins();
  server.Next({.Status = 0}, 1,
              pb::SET_PASS_STATE_MSG);  // the game misses which state the server has of his first claim
  Season().ShowJoinDialog();
  game.Run(1);
  game.PressBack();  // joins, as every button here does
  game.RunUntil([] { return HeadlessGame::TopDialog<RivetPassInfoDialog>(); });
  game.Run(2);  // the lesson begins
  game.TapInDialog("Content/List/Rows/RivetPassRewardEntry/Free/Claim");
  EXPECT_EQ(Coins(), before + 1);
  game.Run(35);  // so it fetches that, and the home screen opens anew
  game.RunUntilSceneIsOpen();
  Season().ShowInfoDialog(RivetPassInfoDialogOpenReason::Normal);
  game.Run(2);
  game.TapInDialog("Content/Top/Bar");
  game.Run(6);  // three steps explain the way
  game.PressBack();
  game.Run(1);
  game.TapInDialog("Content/List/Rows/RivetPassRewardEntry/Premium");

  game.TapInDialog("Content/Buy");
  game.RunUntil([] { return HeadlessGame::TopDialog<RivetPassPurchaseCompletedDialog>(); });
  game.TapInDialog("Content/Buttons/Continue");
  game.RunUntil([] { return HeadlessGame::TopDialog<RivetPassInitialRewardsDialog>(); });
  while (const auto* gifts = HeadlessGame::TopDialog<RivetPassInitialRewardsDialog>()) {
    game.Tap(*gifts->Object().Find("Touch"));
    game.Run(0.5);
  }
  game.RunUntil([] { return HeadlessGame::TopDialog<RivetPassInfoDialog>(); });
  EXPECT_TRUE(Season().IsPremium());
  EXPECT_EQ(LifeService::Instance().VisualLifeAmount(), 8) << "all have arrived";
  game.RunUntil([] { return Season().CurrentMeta()->SyncState == SyncState::Synced; });
  EXPECT_TRUE(server.Said<pb::SetPassStateMessage>(pb::SET_PASS_STATE_MSG).passactivated());
}

// The store is slow. He waits, or gives up as soon as he can, and may begin another purchase before the pass comes.
enum class Meanwhile { Waits, GivesUp, AsksForThePriceAgain, BuysCoins };
constexpr const char* MeanwhileNames[] = {"Waits", "GivesUp", "AsksForThePriceAgain", "BuysCoins"};
class PassInALostLevel : public testing::TestWithParam<Meanwhile> {};
INSTANTIATE_TEST_SUITE_P(SeasonPass, PassInALostLevel,
                         testing::Values(Meanwhile::Waits, Meanwhile::GivesUp, Meanwhile::AsksForThePriceAgain,
                                         Meanwhile::BuysCoins),
                         [](const auto& info) { return MeanwhileNames[size_t(info.param)]; });
TEST_P(PassInALostLevel, LetsHimGoOnWithThatLevel) {
  HeadlessGame game({.Level = 40});
  PassEvent().Arrive();
  Join();
  Scenes::Instance().OpenGameplayScene();
  game.RunUntilSceneIsOpen();
  bool goesOn = false;
  GameplayUIService::Instance().ShowEgoTimeDialog({&game.Root(), [&] { goesOn = true; }}, {});
  game.Run(2);
  const auto askForPass = [&] {
    game.Tap(*HeadlessGame::TopDialog<EgoTimeDialog>()->Object().GetInTree<ShopEntryBase>()->Object().Find("Buy"));
  };
  InventoryService::Instance().SetItemAmount(InventoryType::Coin, 0);
  DeskStore::Instance().Next({.Seconds = 50});
  askForPass();
  game.TapInDialog("Content/Buy");
  game.Run(46);
  if (GetParam() != Meanwhile::Waits) TapWayOut(game);
  game.Run(0.5);
  EXPECT_FALSE(goesOn);
  if (GetParam() == Meanwhile::AsksForThePriceAgain) askForPass();
  if (GetParam() == Meanwhile::BuysCoins) {
    game.TapInDialog("Content/Buy/Button");
    game.TapInDialog("Content/List/Rows/ShopBundle(Pooled)/Buy");
  }
  game.Run(6);
  if (GetParam() == Meanwhile::Waits) game.TapInDialog("Content/Buttons/Continue");
  if (GetParam() == Meanwhile::AsksForThePriceAgain) game.PressBack();
  if (GetParam() == Meanwhile::BuysCoins) game.TapInDialog("Content/Continue");
  game.Run(1);
  EXPECT_TRUE(Season().IsPremium());
  EXPECT_TRUE(goesOn);
  EXPECT_EQ(Coins(), GetParam() == Meanwhile::BuysCoins ? 200 : 0);
}

// Neither he nor the store must wait for a server that does not answer.
TEST(SeasonPass, WhoGivesUpBeforeTheServerAnswersBuysNothing) {
  GameServer server(false);
  HeadlessGame game({.Level = 40, .Files = server.Settings()});
  PassEvent().Arrive();
  Join();
  BuyPremiumPass("test");
  game.TapInDialog("Content/Buy");
  game.Run(46);
  TapWayOut(game);
  game.Run(1);
  EXPECT_FALSE(BasePurchaseFlowController::IsRunning());
  server.Start();
  game.RunUntil([] { return UserService::Instance().UserId() != 0; }, 70);
  game.Run(5);
  EXPECT_THAT(DeskStore::Instance().Held(), IsEmpty());
  EXPECT_FALSE(Season().IsPremium());
}

TEST(SeasonPass, ItsLookNamesTemplatesThatAreThere) {
  ServiceWorld world;
  const auto views = RivetPassProtoformsData::Read("Default");
  for (const std::string& path :
       {views->MainDialog, views->ThreeStepTutorial, views->PurchaseDialog, views->PurchaseSuccessDialog,
        views->CongratulationsDialog, views->JoinPopUp, views->FinishedDialog, views->ShopPassEntry, views->EgoBanner,
        views->OutOfLivesBanner})
    EXPECT_TRUE(std::filesystem::exists(std::filesystem::path(CONTENT_SOURCES) / "Protoforms" / (path + ".json")))
        << path;
}
}  // namespace
}  // namespace game
