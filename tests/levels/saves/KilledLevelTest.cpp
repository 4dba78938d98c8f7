// A phone ends the game in the middle of a level, and the player wants to go on with it. `./check --long` kills him two
// thousand levels.
#include <gmock/gmock.h>

#include <cmath>
#include <cstring>
#include <tuple>

#include "abtest/services/EgoTimeAbService.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/drawing/Camera.h"
#include "events/crownrush/CrownRushEventService.h"
#include "events/helmetrush/HelmetRushEventService.h"
#include "events/jetpackride/JetpackRideEventService.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "events/treasurecave/TreasureCaveEventService.h"
#include "foundation/app/ApplicationStateService.h"
#include "gameplay/dialogs/EgoSpaceDialog.h"
#include "gameplay/dialogs/EgoTimeDialog.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/hud/GameplayBottomPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/offers/EgoService.h"
#include "gameplay/timer/GameTimerService.h"
#include "levels/data/ItemTypeService.h"
#include "levels/saves/GameplayLoadService.h"
#include "levels/saves/SecureJsonUtils.h"
#include "levels/session/LevelStartUtils.h"
#include "levels/session/PrelevelBoosterService.h"
#include "player/GameplayCacheService.h"
#include "player/LifeService.h"
#include "superball/SuperBallService.h"
#include "tests/gameplay/LevelGame.h"
#include "tests/superball/WakeSuperBall.h"
#include "tests/support/FreshFolder.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/LongRuns.h"

namespace game {
namespace {
using Random = std::minstd_rand;

constexpr int Players = 8;  // at the same time, each in a test of his own
// In long runs 2000 / 8 gives each player 250 kills, otherwise 4, which is 32 in all.
int KillsOfEach() {
  return InLongRuns(2000 / Players, 4);
}

// What the player has before him when nothing moves any more.
struct Seen {
  std::string Tray;
  std::map<int, int> Goals, Things;  // by type; of those that no match needs any more there may be one or two less
  float Seconds = 0;

  // Takes a picture that does not depend on how far a match had got. A kill may fall between the
  // third tap and the moment the three things vanish, so all counts are brought to whole threes
  // before two pictures are compared.
  static Seen Now() {
    Seen seen;
    std::map<int, int> inTray;
    const auto& goals = GoalService::Instance();
    // All things are counted first, so that the next loop knows how many of each kind are left
    // over.
    for (const char letter : LevelGame::Tray()) ++inTray[LevelGame::TypeOf(letter)];
    for (const char letter : LevelGame::Tray())
      if (int& left = inTray[LevelGame::TypeOf(letter)]; left % 3 > 0) {
        // Keeps only what does not make a three. Of four equal things the first is kept, the count
        // falls to 3 and the others are skipped; of three none is kept.
        --left;
        seen.Tray += letter;
      }
    // Rounds a goal up until it makes whole threes together with the loose things in the tray.
    // With 4 to collect and one in the tray there are 5, so it counts as 5 and makes 6 with the
    // one in the tray.
    const auto toCollect = [&](int type) {
      const int count = goals.GetGoalCount(type);
      // Turns a type back into its letter: type 3 is 'a', 4 is 'b' and so on.
      const int inThrees = count + int(std::ranges::count(seen.Tray, char(type - 3 + 'a')));
      return count + (3 - inThrees % 3) % 3;
    };
    for (const auto& goal : goals.GetGoalData())
      if (const int count = toCollect(goal.itemtype()); count > 0) seen.Goals[goal.itemtype()] = count;
    for (int type = LevelGame::TypeOf('a'); type <= LevelGame::TypeOf('h'); ++type) {
      // For a goal its own count is used, because a thing may have left the board without being
      // counted yet. The others have no such count, so the board has to do.
      const int onBoard =
          goals.IsGoalTypeExist(type) ? toCollect(type) : GameplayBoardService::Instance().GetItemCount(type);
      const int count = onBoard + int(std::ranges::count(seen.Tray, char(type - 3 + 'a')));
      // Rounds up to whole threes: 4 on the board and 1 in the tray are 5, which counts as 6.
      if (count > 0) seen.Things[type] = (count + 2) / 3 * 3;
    }
    const auto& timer = GameTimerService::Instance();
    // Time that is still frozen is added, so a freeze that got lost on the way would show as
    // missing seconds.
    seen.Seconds = timer.GetRemainingTime() + timer.GetFreezeTime();
    return seen;
  }
  bool operator==(const Seen& other) const {
    const bool isTimeKept = std::abs(Seconds - other.Seconds) < 0.01f;  // a save rounds it
    return isTimeKept && std::tie(Tray, Goals, Things) == std::tie(other.Tray, other.Goals, other.Things);
  }
  friend void PrintTo(const Seen& seen, std::ostream* out) {
    *out << "tray " << seen.Tray << ", " << seen.Seconds << " s, left to collect " << testing::PrintToString(seen.Goals)
         << ", things " << testing::PrintToString(seen.Things);
  }
};

// A player whose phone kills the game whenever it likes.
struct AKilledLevel : testing::Test {
  // Loads a board of 33 things with two goals, then opens the scene that plays it. The level has
  // to be loaded before the scene opens.
  static void Begin() {
    LevelGame::Load(
        {.Goals = {{'a', 6}, {'b', 3}}, .Others = {{'c', 6}, {'d', 6}, {'e', 3}, {'f', 3}, {'g', 3}, {'h', 3}}});
    SceneManager::Instance().OpenGameplayScene();
  }
  // The game sleeps, and what lies on the disk at that moment is all that stays.
  void Kill(const std::string& save = "") {
    // Pausing makes the game write its save, so it has to come before the copy. A save passed in
    // by the test is set after it, or the pause would write over it.
    Engine::Instance().Paused(true);
    if (!save.empty()) UserPropertiesDao::Instance().LastSessionGameplayStateSave.Set(save);
    // Counted before the copy, because Data() goes by this number. The first kill fills "odd", the
    // second "even", so a game that runs from one folder is copied into the other and not onto
    // itself.
    ++_kills;
    CopyData(Engine::Instance().Options().Data, Data());
  }
  // Kills the game while the loading screen still covers all.
  void KillNextStart() {
    HeadlessGame game({.Data = Data(), .HasConsent = false});  // he has accepted before
    // Stops while the change of scene is still going on, when the save may have been read but the
    // level has not been shown.
    game.RunUntil([] { return SceneManager::Instance().SceneChangeInProgress(); });
    Kill();
  }
  // What the last killed game has left.
  std::filesystem::path Data() const { return Folder / (_kills % 2 ? "odd" : "even"); }
  static SceneObject& Booster(const std::string& button) {
    return *GameplayUIService::Instance().BottomPanel().Object().Find("Boosters/InGameBoosters/" + button);
  }
  static bool IsInLevel() { return SceneManager::Instance().ActiveSceneEnum() == SceneEnum::GameplayScene; }

  // Belongs to the test and not to a game, so what one game leaves is still there for the next.
  const FreshFolder Folder;

 private:
  int _kills = 0;
};

struct ALevelOfAnUnluckyPlayer : AKilledLevel, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(, ALevelOfAnUnluckyPlayer, testing::Range(0, Players));

// Each round starts a game from what the last one left, compares it with what the player would
// have seen had that game lived, plays on for a random time and kills it again.
TEST_P(ALevelOfAnUnluckyPlayer, GoesOnWhereItWas) {
  Random random(SeedOf(GetParam() + 7));
  const auto upTo = [&random](int end) { return int(random() % unsigned(end)); };
  // What the next start has to show. It is empty when there is no level to go on with, and then
  // the game must open outside of one.
  std::optional<Seen> left;
  for (int kill = 0; kill < KillsOfEach(); ++kill) {
    SCOPED_TRACE(kill);
    // Only the first game is given a level and a fresh folder. The later ones get both from the
    // disk of the killed one.
    HeadlessGame game({.Level = kill == 0 ? 31 : 0, .Data = kill == 0 ? Folder / "first" : Data()});
    ASSERT_EQ(IsInLevel(), left.has_value());
    if (left) {
      game.Run(1);
      if (!left->Goals.empty()) ASSERT_EQ(Seen::Now(), *left);  // else he was about to win
    } else {
      // With 99 of each the boosters don't run out, so kills also fall in the middle of their
      // effects.
      for (const auto booster : {InventoryType::MagnetBooster, InventoryType::UndoBooster,
                                 InventoryType::ShuffleBooster, InventoryType::FreezeBooster})
        InventoryService::Instance().SetItemAmount(booster, 99);
      Begin();
      game.RunUntilSceneIsOpen();
    }
    ScriptedPlayer player(0.2f);
    // Up to 199 frames, so the kill may come at once as well as in the middle of play.
    for (int frames = upTo(200); frames > 0; --frames) {
      // In about one frame of forty a tap lands anywhere on the screen, which also reaches buttons
      // and dialogs the scripted player would leave alone. There is no GameManager outside a
      // level, so it is looked for first.
      if (GameManager::Find() && upTo(40) == 0)
        game.Tap(Camera::Main()->ScreenToWorld({float(upTo(540)), float(upTo(960))}));
      player.Step();
      game.Frame();
    }
    // Read before the kill, as it decides whether the level can be taken up again.
    const GameState state = GameManager::Find() ? GameManager::Instance().State() : GameState::Undefined;
    Kill();
    left.reset();
    // A level that had not begun, or was already beyond its offers, is not taken up again. The
    // next round then finds no expectation and starts a new level.
    if (state < GameState::Playing || state > GameState::TimeOffer) continue;
    // The copy has already been made, so letting this game run on changes nothing for the next
    // one. It only gives the things on their way time to arrive.
    Engine::Instance().Paused(false);  // what he would see had the game lived on
    game.Run(6);
    left = Seen::Now();
  }
}

// Checks what belongs to the level but doesn't lie on its board: streak, crate, purchases and an
// open offer.
TEST_F(AKilledLevel, KeepsTheStreakItsCrateAndTheOfferThatWasOpen) {
  {
    LevelGame game(
        {.Level = 31, .Data = Folder / "first"},
        {.Goals = {{'h', 3}}, .Others = {{'a', 3}, {'b', 3}, {'c', 3}, {'d', 3}, {'e', 3}, {'f', 3}, {'g', 3}}});
    GameplayCacheService::Instance().WinStreak = 4;
    EgoService::Instance().OverrideOfferPurchaseCounts(2, 1);
    ApplicationStateService::Instance().LastShownCrateData->Difficulty = 2;
    // Seven different things fill the tray without a match, which brings up the offer of more
    // space.
    game.TapAll("abcdefg");
    game.RunUntil([&] { return game.TopDialog<EgoSpaceDialog>(); }, 3);
    Kill();
  }
  // This start is killed before the level shows, and the save has to survive it. A save cleared
  // too early in loading would be lost here.
  KillNextStart();
  HeadlessGame game({.Data = Data()});
  ASSERT_TRUE(IsInLevel());
  EXPECT_TRUE(game.TopDialog<EgoSpaceDialog>());
  EXPECT_EQ(LevelGame::Tray(), "abcdefg");
  EXPECT_EQ(GameplayCacheService::Instance().WinStreak, 4);
  EXPECT_EQ(EgoService::Instance().TimeOfferPurchaseCount(), 2);
  EXPECT_EQ(EgoService::Instance().SpaceOfferPurchaseCount(), 1);
  EXPECT_EQ(ApplicationStateService::Instance().LastShownCrateData->Difficulty, 2);
  // The save is used up once the level is open. Kept any longer, it could bring the level back
  // after it was finished.
  EXPECT_EQ(UserPropertiesDao::Instance().LastSessionGameplayStateSave(), "") << "nobody goes on with it twice";
}

TEST_F(AKilledLevel, CostsNothingBeforeItWasSeen) {
  {
    HeadlessGame game({.Level = 47, .Data = Folder / "first"});
    CrownRushEventService::Instance().ForceSetStage(3);
    UserPropertiesDao::Instance().WinStreak.Set(7);
    LevelStartUtils::TryPlayLevel(ShownFromType::Prelevel);
    // The level has been started, and with it all that a start takes from the player, but he has
    // not seen it yet.
    game.Run(0.6);  // the loading screen covers all
    Kill();
  }
  HeadlessGame game({.Data = Data()});
  // Streak, lives and stage have to be as they were before the start, since a level he has not
  // seen can't be lost.
  EXPECT_EQ(UserPropertiesDao::Instance().WinStreak(), 7);
  EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 5);
  EXPECT_EQ(CrownRushEventService::Instance().CurrentStage(), 3);
}

TEST_F(AKilledLevel, GoesOnAfterItsLessonAndAFreeOffer) {
  // Plays one level in a folder of its own, kills it and tells whether the next start leads back
  // into it. The inner block ends the first game before the second begins, as the two would share
  // the engine and the services.
  const auto isInLevelAfter = [this](int level, const std::function<void(LevelGame&)>& play) {
    {
      const auto data = Folder / std::to_string(level);
      LevelGame game({.Level = level, .Data = data}, {.Goals = {{'a', 6}}, .Others = {{'b', 6}}});
      play(game);
      game.Run(1);
      Kill();
    }
    const HeadlessGame game({.Data = Data()});
    return IsInLevel();
  };
  // On level 9 the freeze booster is tapped first, so that the lesson is over when the kill comes.
  EXPECT_TRUE(isInLevelAfter(9, [](LevelGame& game) { game.Tap(Booster("Freeze")); }));
  EXPECT_TRUE(isInLevelAfter(20, [](LevelGame& game) {
    // Of 100 seconds half a second is left, so the time runs out at once and its offer opens.
    GameTimerService::Instance().OverrideTimerData(100, 0.5f);
    game.RunUntil([&] { return game.TopDialog<EgoTimeDialog>(); }, 5);
    game.Run(1.5);
    game.TapInDialog("Content/Free/Button");
  }));
}

// A player who has much to lose, in a level that has cost him a life.
struct AKilledLevelThatCannotGoOn : AKilledLevel {
  // Puts the player into a live event. The row needs the event's own Id and has to be stored
  // before the event arrives, so that it finds him already joined and in his place.
  template <class Dao, class Meta>
  static void Join(int event, const char* data, Meta meta) {
    meta.Id = LiveEvent{event}.Id;
    Dao::Instance().InsertOrUpdateEntity(std::make_shared<Meta>(meta));
    LiveEvent{.Type = event, .Data = data}.Arrive();
  }
  static void JoinEvents() {
    // An hour ahead, so that the challenge can't end while the test runs.
    const int64_t end = TimeService::Instance().CurrentTimeInSeconds() + 3600;
    Join<TreasureCaveMetaDao>(
        EventType::TreasureCave,
        R"({"step_count": 3, "level_difficulty_multipliers": [1, 1, 1, 1, 1, 1], "step_elimination_multipliers": [1, 1, 1],
            "reward_data": {"reward_type": 2, "amount": 100}, "segments": [{"winners_count_weights":
            [{"winner_count": 6, "winner_weight": 1}], "item_change_ratios": [0, 0, 0, 0, 0, 0, 0]}]})",
        TreasureCaveMetaEntity{
            .ChallengeEndTime = end, .TryCount = 1, .LevelWinStreak = 2, .CurrentStep = 2, .IsOnChallenge = true});
    constexpr auto steps = R"({"segments": [{"steps": [{"target": 99, "rewards": [{"reward_type": 2, "amount": 1}]}]}],
                               "rank_rewards": [{"rewards": [{"reward_type": 2, "amount": 1}]}]})";
    Join<SpaceTripMetaDao>(EventType::SpaceTrip, steps, SpaceTripMetaEntity{.WinStreak = 4});
    Join<HelmetRushMetaDao>(
        EventType::HelmetRush, steps,
        HelmetRushMetaEntity{
            .HelmetProgress = 9, .WinStreak = 3, .IsJoinedToChallenge = true, .LastSyncedProgress = 9});
    // Builds the list of checkpoints to the length that the event asks for, with a comma before
    // each one but the first.
    std::string tower;
    for (int i = 0; i < JetpackRideUtils::CheckpointCount; ++i)
      tower += std::string(i ? "," : "") + R"({"target": 3, "rewards": [{"reward_type": 2, "amount": 1}]})";
    // The joined text is a temporary that lives until this call returns, which is long enough
    // because the event is built and arrives inside it.
    Join<JetpackRideMetaDao>(EventType::JetpackRide, (R"({"segments": [[)" + tower + "]]}").c_str(),
                             JetpackRideMetaEntity{.Progress = 5, .LastSeenProgress = 5, .ClaimStates = 1});
  }
  // Streaks and heights, which a lost level takes.
  static std::vector<int> PlacesInEvents() {
    // A challenge that was left gives -1, so being thrown out counts as a loss even if the step
    // were kept.
    return {TreasureCaveEventService::Instance().IsPlaying() ? TreasureCaveEventService::Instance().CurrentStep() : -1,
            SpaceTripEventService::Instance().CurrentWinStreak(), HelmetRushEventService::Instance().CurrentWinStreak(),
            JetpackRideEventService::Instance().CurrentProgress()};
  }

  // Gives the player something in every place and then starts a level, so that each of them is at
  // stake. The places are checked before the start, because a later check could not tell a bad
  // setup from a loss.
  static void Risk(HeadlessGame& game, bool isBallNew = false) {
    JoinEvents();
    EXPECT_EQ(PlacesInEvents(), Places);
    JoinSuperBall(10, isBallNew);
    CrownRushEventService::Instance().ForceSetStage(3);
    UserPropertiesDao::Instance().WinStreak.Set(7);
    LevelStartUtils::TryPlayLevel(ShownFromType::Prelevel);
    game.RunUntilSceneIsOpen();
    game.Run(2);
  }
  // After the restart he has to be in the main scene with the values that Risk has set and with
  // five lives.
  static void ExpectNothingIsLost() {
    EXPECT_EQ(SceneManager::Instance().ActiveSceneEnum(), SceneEnum::MainScene);
    EXPECT_EQ(SuperBallService::Instance().CurrentProgress(), 10);
    EXPECT_EQ(CrownRushEventService::Instance().CurrentStage(), 3);
    EXPECT_EQ(UserPropertiesDao::Instance().WinStreak(), 7);
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), 5);
    EXPECT_EQ(PlacesInEvents(), Places);
  }
  // In the order of PlacesInEvents: step 2, streak 4, streak 3, height 5. All differ, so a mix-up
  // between events would show.
  static inline const std::vector<int> Places{2, 4, 3, 5};
};

TEST_F(AKilledLevelThatCannotGoOn, TakesNothingInTheMiddleOfItsLesson) {
  {
    HeadlessGame game({.Level = 147, .Data = Folder / "first"});
    Risk(game, true);
    // Without a running lesson the level could be taken up again, and the test would prove
    // nothing.
    ASSERT_TRUE(GameplaySceneStateService::Instance().GameTutorialActive.IsLocked());
    Kill();
  }
  // Killed again while loading, so what he is given back must not get lost when that start is cut
  // short.
  KillNextStart();
  const HeadlessGame game({.Data = Data()});
  ExpectNothingIsLost();
}

TEST_F(AKilledLevelThatCannotGoOn, TakesNothingWhereItsSaveIsDamaged) {
  {
    HeadlessGame game({.Level = 147, .Data = Folder / "first"});
    Risk(game);
    // The pause writes the save that the next line reads. Kill pauses again, but sets the changed
    // save after that.
    Engine::Instance().Paused(true);
    std::string save = *SecureJsonUtils::Unprotect(UserPropertiesDao::Instance().LastSessionGameplayStateSave());
    constexpr std::string_view level = "\"currentLevelData\":\"";
    // Goes in right behind the opening quote, so the save is still good JSON and only the level
    // inside can't be read.
    save.insert(save.find(level) + level.size(), "****");
    // Protected again, so that it gets past the outer check and fails at the level itself.
    Kill(*SecureJsonUtils::Protect(save));
  }
  const HeadlessGame game({.Data = Data(), .ExpectedErrors = {"no level"}});
  ExpectNothingIsLost();
}

TEST_F(AKilledLevelThatCannotGoOn, TakesNothingWhereItsThingsAreDamaged) {
  {
    HeadlessGame game({.Level = 147, .Data = Folder / "first"});
    Risk(game);
    Kill();
  }
  const std::string missing = "nothing at ItemData/Hat";
  // The save is good, but a thing of its board has a broken file. The failure comes only when the
  // board is built, later than with a damaged save.
  HeadlessGame game({.Data = Data(),
                     .Files = {{"ItemData/Hat.json", "{"}},
                     .ExpectedErrors = {"Hat", missing, missing, missing, "Can't create level"}});
  // The game has first gone into the level and has to find its way back, so the test waits for the
  // main scene and then for it to be open.
  game.RunUntil([] { return SceneManager::Instance().ActiveSceneEnum() == SceneEnum::MainScene; });
  game.RunUntilSceneIsOpen();
  ExpectNothingIsLost();
}

TEST_F(AKilledLevel, IsOverWhereAnotherPhoneHasPassedIt) {
  {
    const LevelGame game({.Level = 31, .Data = Folder / "first"}, {.Goals = {{'a', 3}}, .Others = {{'b', 3}}});
    Kill();
  }
  // The player's new level comes when the save has been read, as from the server.
  const HeadlessGame game({.Level = 40, .Data = Data(), .ExpectedErrors = {"a different level"}});
  // The save is of level 31 and the player is at 40. Going on would let him play a level he has
  // already passed.
  EXPECT_FALSE(IsInLevel());
}

TEST_F(AKilledLevel, StillGetsTheBoostersThatWereToCome) {
  // Counts the things of one type on the board, boosters included.
  const auto count = [](int type) {
    return std::ranges::count(GameplayBoardService::Instance().GetAllItems(), type, &BaseItem::ItemType);
  };
  constexpr int lightning = ItemTypeService::LightningBoosterItemIndex;
  const LevelGame::Board board{.Goals = {{'a', 30}}, .Others = {{'b', 30}}};
  {
    HeadlessGame game({.Level = 47, .Data = Folder / "first"});
    CrownRushEventService::Instance().ForceSetStage(3);
    PrelevelBoosterService::Instance().SetBoostersForNextSession(false, true);
    LevelGame::Load(board);
    SceneManager::Instance().OpenGameplayScene();
    // Stops at the first moment of play, before the lightnings have reached the board. The next
    // check makes sure of that.
    game.RunUntil([] { return GameManager::Find() && GameManager::Instance().State() == GameState::Playing; });
    ASSERT_EQ(count(lightning), 0);
    Kill();
  }
  HeadlessGame game({.Data = Data()});
  ASSERT_TRUE(IsInLevel());
  // They are there at once after the restart, since nothing else would bring them a second time.
  EXPECT_EQ(count(lightning), 3);
  const int before = GameplayBoardService::Instance().GetMatchItemCount();
  game.Run(5);
  // Nine things fewer, three for each of the three lightnings.
  EXPECT_EQ(before - GameplayBoardService::Instance().GetMatchItemCount(), 9) << "it was paid, and strikes";
}

// The kill falls between the payment and its effect. The coins are gone by then, so time and room
// in the tray have to be there after the restart.
TEST_F(AKilledLevel, KeepsASecondChanceThatWasJustBought) {
  float timeLeft = 0;
  {
    LevelGame game(
        {.Level = 31, .Data = Folder / "first"},
        {.Goals = {{'h', 3}}, .Others = {{'a', 3}, {'b', 3}, {'c', 3}, {'d', 3}, {'e', 3}, {'f', 3}, {'g', 3}}});
    InventoryService::Instance().SetItemAmount(InventoryType::Coin, 1000);
    // The second list sets 20 seconds for the offer of space, which is the gain that is checked
    // below.
    EgoTimeAbService::Instance().Initialize(
        R"({"time_ego": [60], "space_ego": [20], "fail_scope": {"time_fail": 1, "space_fail": 1}})");
    EgoService::Instance().ResetService();
    game.TapAll("abcdefg");
    game.RunUntil([&] { return game.TopDialog<EgoSpaceDialog>(); }, 3);
    // Read while the offer is open and before the purchase, so it holds the time without the gain.
    timeLeft = GameTimerService::Instance().GetRemainingTime();
    game.TapInDialog("Content/Buy/Button");
    game.Run(1);  // a clock is on its way, and the tray will be swept after it
    Kill();
  }
  HeadlessGame game({.Data = Data()});
  ASSERT_TRUE(IsInLevel());
  EXPECT_NEAR(GameTimerService::Instance().GetRemainingTime(), timeLeft + 20, 0.1f);
  EXPECT_EQ(LevelGame::Tray(), "");
  // All 24 things of the level are on the board again: the three 'h' and the 21 others, among them
  // the seven that were in the tray.
  EXPECT_EQ(GameplayBoardService::Instance().GetMatchItemCount(), 24);
}

// Each booster is used up at the tap, but its effect takes time. A kill in between must not cost
// the player the rest of it.
TEST_F(AKilledLevel, StillGetsWhatItsBoostersWereAboutToDo) {
  struct {
    const char* Booster;
    InventoryType Type;
    float KilledAfter;
    // Each case starts with 20 seconds and 6 to collect. A freeze comes back as time: killed at
    // once it adds ten seconds, 20 + 10 = 30; after six seconds about five of it are left, which
    // gives 25. A magnet takes three things, 6 - 3 = 3, and leaves the time alone.
    int SecondsLeft, ToCollect;
  } static constexpr cases[] = {{"Freeze", InventoryType::FreezeBooster, 0.3f, 30, 6},
                                {"Freeze", InventoryType::FreezeBooster, 6, 25, 6},
                                {"Magnet", InventoryType::MagnetBooster, 0.2f, 20, 3}};
  for (const auto& [booster, type, killedAfter, secondsLeft, toCollect] : cases) {
    SCOPED_TRACE(testing::Message() << booster << " after " << killedAfter);
    {
      LevelGame game({.Level = 31, .Data = Folder / fmt::format("{}{}", booster, killedAfter)},
                     {.Goals = {{'a', 6}}, .Others = {{'b', 6}}});
      InventoryService::Instance().SetItemAmount(type, 1);
      GameTimerService::Instance().OverrideTimerData(100, 20);
      game.Tap(Booster(booster));
      game.Run(killedAfter);
      Kill();
    }
    const HeadlessGame game({.Data = Data()});
    ASSERT_TRUE(IsInLevel());
    // The clock may run a little around the kill, hence the wide margin.
    EXPECT_NEAR(GameTimerService::Instance().GetRemainingTime(), secondsLeft, 0.6f);
    // The time added to the clock must not change the length of the level.
    EXPECT_EQ(GameTimerService::Instance().GetInitialTime(), 100);
    EXPECT_EQ(GoalService::Instance().GetGoalCount(LevelGame::TypeOf('a')), toCollect);
  }
}

// Whatever is wrong with a save costs the level, and nothing else.
TEST_F(AKilledLevel, IsDroppedWhereItsSaveIsNoGood) {
  {
    LevelGame game({.Level = 30, .Data = Folder / "first"}, {.Goals = {{'a', 3}}, .Others = {{'b', 3}}});
    // One 'b' in the tray gives the save a list with the single type 4, which two of the cases
    // look for.
    game.TapAll("b");
    game.Run(1);
    Engine::Instance().Paused(true);
    const std::string good = *SecureJsonUtils::Unprotect(UserPropertiesDao::Instance().LastSessionGameplayStateSave());
    // Each case swaps one piece of a good save and names the error that must follow. Where a value
    // has to change, the new one is put in front and the old one moves to the key "x", so the text
    // stays good JSON. Eight things are one more than the tray holds.
    static constexpr struct {
      const char *Text, *Instead, *Error;
    } cases[] = {
        {"\"saveDataVersion\":6", "\"saveDataVersion\":5", "different save data version"},
        {"\"levelIndex\":30", "\"levelIndex\":31", "a different level"},
        {"\"savedAt\":", "\"savedAt\":1,\"x\":", "expired"},
        {"\"collectedItemTypes\":[4]", "\"collectedItemTypes\":[4,5,4,5,4,5,4,5]", "too many things in the tray"},
        {"\"collectedItemTypes\":[4]", "\"collectedItemTypes\":[9999]", "a thing that does not exist"},
        {"\"remainingTime\":", "\"remainingTime\":1e30,\"x\":", "more time than there was"},
        {"\"currentLevelData\":\"", "\"currentLevelData\":\"****", "no level"},
        {"{\"app", "[\"app", "Failed to unprotect"},
    };
    auto& saved = GameplayLoadService::Instance();
    // Takes the same steps as a start of the game: read the save, check it, and load its level
    // only if the check has passed.
    const auto canGoOn = [&](const std::string& text) {
      UserPropertiesDao::Instance().LastSessionGameplayStateSave.Set(text);
      saved.LoadLastGameplaySaveData();
      return saved.IsSaveDataValid() && saved.TryLoadLastLevelData();
    };
    for (const auto& [text, instead, error] : cases) {
      std::string bad = good;
      // If the format of the save changes, a piece may no longer be found. This stops the test
      // there, as it would otherwise go on with a save that is still good.
      ASSERT_NE(bad.find(text), std::string::npos) << text;
      bad.replace(bad.find(text), strlen(text), instead);
      game.ExpectError(error);
      EXPECT_FALSE(canGoOn(*SecureJsonUtils::Protect(bad))) << error;
    }
    // The untouched save still works after all the bad ones. So it was the changes that were
    // refused, and no refusal has left anything behind.
    EXPECT_TRUE(canGoOn(*SecureJsonUtils::Protect(good)));
    Kill("bm8gc2F2ZQ==");
  }
  HeadlessGame game({.Data = Data(), .ExpectedErrors = {"Failed to unprotect"}});
  EXPECT_FALSE(IsInLevel());
  // Only the save is lost. The game starts outside the level, and the player is still at 30.
  EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 30);
}
}  // namespace
}  // namespace game
