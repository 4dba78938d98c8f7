#include "modes/merge/dialogs/MergeInfoDialog.h"

#include <Merge/mergeInfoMeta.pb.h>
#include <gtest/gtest.h>

#include <random>

#include "collection/packs/CardRewardView.h"
#include "engine/drawing/Screen.h"
#include "mainscene/rewards/GenericChestRewardDialog.h"
#include "mainscene/settings/SettingsDialog.h"
#include "modes/merge/MergeLook.h"
#include "modes/merge/board/MergeGameBoard.h"
#include "modes/merge/board/MergeItem.h"
#include "modes/merge/dialogs/MergeWinDialog.h"
#include "modes/merge/trees/MergeItemTreeDialog.h"
#include "player/InventoryService.h"
#include "protocol/Messages.h"
#include "system/CameraService.h"
#include "tests/collection/CollectionWorld.h"
#include "tests/modes/merge/MergeWorld.h"
#include "tests/support/Finger.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "ui/tutorials/TutorialBackground.h"
#include "ui/tutorials/TutorialBubble.h"

namespace game {
namespace {
// The button throws 101. The third thing is the last one, and two of the second lie on the board.
const std::string Event = R"({"variant_data": {"unlock_level": 25, "initial_energy": 5,
  "main_tree": {"tree_id": 1, "items": [{"item_id": 101}, {"item_id": 102}, {"item_id": 103}]},
  "rewarded_item_trees": [
    {"tree_id": 3, "tree_type": 3, "items": [{"item_id": 301, "rewards": [{"reward_type": 3000, "amount": 3}]}]}],
  "marathon_rewards": [[{"reward_type": 2, "amount": 10}], [{"reward_type": 2, "amount": 20}],
                       [{"reward_type": 2, "amount": 30}]],
  "grand_prize_rewards": [{"reward_type": 2, "amount": 500}],
  "initial_board_data": ["102;1;0;0;", "101;2;0;0;", "301;0;0;0;"],
  "generators": [{"generator_id": 1, "thresholds": [{"threshold": 3, "items": [{"item_id": 1010, "weight": 1}]}]}]},
 "energy_conversions": []})";
constexpr glm::ivec2 HalfOpen{0, 6}, Closed{1, 6}, Energy{2, 6}, First{2, 0}, Second{3, 0};

// Making 102 throws a gift, and the lesson of the gifts begins.
std::string EventWithGifts() {
  std::string event = Event;
  const std::string things = R"({"item_id": 102})", trees = R"("rewarded_item_trees": [)";
  event.replace(event.find(things), things.size(), R"({"item_id": 102, "scatters": [4010]})");
  event.insert(event.find(trees) + trees.size(), R"({"tree_id": 4, "tree_type": 4, "items": [
    {"item_id": 401, "rewards": [{"reward_type": 2, "amount": 20}]},
    {"item_id": 402, "rewards": [{"reward_type": 2, "amount": 50}]}]},)");
  return event;
}

MergeEventService& Merge() {
  return MergeEventService::Instance();
}

struct MergeDialogWorld : HeadlessGame {
  explicit MergeDialogWorld(const std::string& event = Event) : HeadlessGame({.Level = 30}) {
    LiveEvent{.Type = EventType::Merge, .Data = event}.Arrive();
    pb::MergeInfoMeta info;
    info.set_eventid(41);
    Merge().OnAnswer(MergeResponseStatus::Joined, &info, 1);
    Merge().SetMainTutorialAsShown();
    Merge().OnJoinDialogShown();
    MergeLookService::Instance().SetLook(MergeLook::Read("MergeToyshop/Look"));
    Open();
  }
  void Open() {
    DialogService::Instance().CloseAllDialogsSilent();
    DialogService::Instance().OpenDialog<MergeInfoDialog>("Dialogs/Merge/MergeInfoDialog", "event_display");
    Run(0.5);
  }
  MergeInfoDialog& Dialog() const { return *DialogService::Instance().GetOpenedTopDialog<MergeInfoDialog>(); }
  Vec2 PlaceOf(glm::ivec2 cell) const { return Dialog().Board().CellAt(cell).Position(); }
  void Drag(glm::ivec2 from, glm::ivec2 to) {
    constexpr int steps = 4;
    Finger{*this}.Fling(PlaceOf(from), (PlaceOf(to) - PlaceOf(from)) / float(steps), steps);
  }
  static int IdAt(glm::ivec2 cell) {
    const MergeBoard board = Merge().Board();
    return board.At(cell) ? board.At(cell)->Id : 0;
  }
};

TEST(MergeInfoDialog, NobodyWaitsForAPictureAndAllIsThereLater) {
  MergeDialogWorld world;
  Merge().SetLastSeenItemPosition(Closed);
  world.Open();
  EXPECT_FALSE(world.Dialog().SelectedItemButton().IsActive()) << "the box keeps its secret";
  const int energy = Merge().EnergyCount();
  ASSERT_GE(energy, 2);
  world.Tap(world.Dialog().GeneratorButton());
  world.Tap(world.Dialog().GeneratorButton());
  EXPECT_TRUE(world.Dialog().Board().ItemAt(Second)->IsFlying());
  world.Drag(First, Second);
  EXPECT_EQ(world.IdAt(Second), 102) << "both were still in the air";

  // A call comes in while the player holds it.
  Finger{world}.Drag(world.PlaceOf(Second), {0, 0.5f}, 4);
  Input::Instance().CancelAll();
  world.Run(1);
  EXPECT_EQ(world.IdAt(Second), 102);
  EXPECT_LT(glm::distance(Vec2(world.Dialog().Board().ItemAt(Second)->Object().Position()), world.PlaceOf(Second)),
            0.01f);

  world.Tap(Vec3(world.PlaceOf(Energy), 0));
  world.Tap(Vec3(world.PlaceOf(Energy), 0));
  EXPECT_EQ(Merge().EnergyCount(), energy - 2 + 3);
  world.Run(3);
  EXPECT_FALSE(world.Dialog().SelectedItemButton().IsActive()) << "what it told of is gone";
  world.Open();
  EXPECT_TRUE(world.Dialog().Board().ItemAt(Second));
  EXPECT_FALSE(world.Dialog().Board().ItemAt(Energy));
  EXPECT_EQ(world.TextInDialog("Content/Bottom/Energy/Plate/Text"), std::to_string(Merge().EnergyCount()));
}

TEST(MergeInfoDialog, OnlyAWideScreenWithANotchHasNoRoomForTheTitle) {
  MergeDialogWorld world;
  const struct {
    int Width, Height, Notch;
    bool HasTitle;
  } screens[] = {{430, 932, 59, true}, {402, 874, 62, true}, {900, 1000, 50, false}, {540, 960, 0, true}};
  for (const auto& [width, height, notch, hasTitle] : screens) {
    Screen::Instance().SetSize(width, height);
    Screen::Instance().SetSafeArea({0, 0, float(width), float(height - notch)});
    world.Run(0.1);
    EXPECT_EQ(world.Dialog().Object().Find("Content/Title")->IsActive(), hasTitle) << width << " x " << height;
  }
}

// The player drags, drops and taps at random, also what still flies, and never waits.
TEST(MergeInfoDialog, AWildPlayerAlwaysSeesTheBoardThatIsStored) {
  MergeDialogWorld world(MergeEventOfTheDesk().at("data").get<std::string>());
  Merge().CurrentMeta()->IsWaitingForRewardTutorial = false;
  Merge().CurrentMeta()->EnergyCount = 300;
  std::minstd_rand dice(7);
  const auto random = [&dice](int below) { return int(dice() % unsigned(below)); };
  const auto cell = [&] { return MergeBoard::AllCells()[size_t(random(int(MergeBoard::AllCells().size())))]; };
  for (int move = 0; move < 300; ++move) {
    const auto pairs = Merge().Board().Hints();
    const glm::ivec2 at = cell();
    const int what = random(8);
    if (!HeadlessGame::TopDialog<MergeInfoDialog>()) {
      world.Tap(Vec3(0));  // a large new thing
    } else if (what < 2) {
      world.Tap(world.Dialog().GeneratorButton());
    } else if (what < 4 && !pairs.empty()) {
      world.Drag(pairs[0].first, pairs[0].second);
    } else if (what < 6) {
      for (int tap = 0; tap < 2; ++tap) world.Tap(Vec3(world.PlaceOf(at), 0));
    } else if (what == 6) {
      world.Drag(at, cell());
    } else {
      Finger{world}.Drag(world.PlaceOf(at), {0.4f, 0.2f}, 3);
      Input::Instance().CancelAll();
    }
  }
  for (int i = 0; i < 30 && (i < 10 || !HeadlessGame::TopDialog<MergeInfoDialog>()); ++i) {
    world.Run(1);
    if (!HeadlessGame::TopDialog<MergeInfoDialog>()) world.Tap(Vec3(0));
  }
  const MergeBoard board = Merge().Board();
  for (const glm::ivec2 at : MergeBoard::AllCells()) {
    const MergeItem* seen = world.Dialog().Board().ItemAt(at);
    ASSERT_EQ(bool(seen), board.At(at) != nullptr) << at.x << ", " << at.y;
    if (!seen) continue;
    EXPECT_EQ(int(seen->Box()), int(board.At(at)->Box));
    EXPECT_LT(glm::distance(Vec2(seen->Object().Position()), world.PlaceOf(at)), 0.01f) << at.x << ", " << at.y;
    EXPECT_FLOAT_EQ(seen->Object().LocalScale().x, 1);
  }
}

// The second thing brings a pack of cards.
struct MergeAndCards : MergeDialogWorld {
  MergeAndCards() : MergeDialogWorld(EventWithCards()) {
    InventoryService::Instance().SetCurrentLevel(40);  // from which there are cards
    CollectionWorld::Arrive();
    CollectionWorld::Answer(CollectionResponseStatus::Joined, {.HasSeenStartDialog = true}, 1);
    RunUntil([] { return Season().IsPlaying(); });
  }
  static std::string EventWithCards() {
    std::string event = Event;
    const std::string prize = R"("amount": 20}])";
    return event.replace(event.find(prize), prize.size(), R"("amount": 20}, {"reward_type": 2003, "amount": 1}])");
  }
};

TEST(MergeInfoDialog, TheFirstLessonWaitsUntilThePlayerHasSeenHisCards) {
  MergeAndCards world;
  Merge().CurrentMeta()->IsWaitingForGameplayTutorial = true;
  world.Open();
  const auto isExplaining = [&world] { return world.Root().GetInTree<TutorialBackground>() != nullptr; };
  for (int thing = 0; thing < 2; ++thing) {
    world.RunUntil(isExplaining);
    world.Tap(world.Dialog().GeneratorButton());
    world.Run(1);
  }
  world.RunUntil(isExplaining);
  world.Drag(First, Second);
  world.RunUntil([&] { return !world.Root().GetAllInTree<CardRewardView>().empty(); });
  EXPECT_FALSE(isExplaining());
}

TEST(MergeInfoDialog, CardsOfAThingThatNobodyHasCelebratedAreShownAtHome) {
  MergeAndCards world;
  world.Tap(world.Dialog().GeneratorButton());
  world.Tap(world.Dialog().GeneratorButton());
  world.Drag(First, Second);
  world.PressBack();
  world.RunUntil([&] { return !world.Root().GetAllInTree<CardRewardView>().empty(); });
}

TEST(MergeInfoDialog, WhoeverMakesTheLastThingSeesTheGrandPrize) {
  MergeDialogWorld world;
  world.Tap(world.Dialog().GeneratorButton());
  world.Tap(world.Dialog().GeneratorButton());
  world.Drag(First, Second);
  world.Drag(Second, HalfOpen);
  EXPECT_TRUE(Merge().IsAllStepsCompleted());
  // The player would rather leave, and taps everything away.
  const auto tapUntil = [&world](const std::function<bool()>& isThere) {
    constexpr int patience = 60;
    for (int i = 0; i < patience && !isThere(); ++i) {
      world.PressBack();
      world.Tap(Vec3(0, -6, 0));
      world.Run(0.3);
    }
    return isThere();
  };
  EXPECT_TRUE(tapUntil([] { return HeadlessGame::TopDialog<GenericChestRewardDialog>(); }));
  EXPECT_TRUE(tapUntil([] { return HeadlessGame::TopDialog<MergeWinDialog>(); }));
  EXPECT_TRUE(tapUntil([] { return !DialogService::Instance().IsDialogWithTypeActive<MergeInfoDialog>(); }));
}

TEST(MergeInfoDialog, WhatIsPaidAtTheEndGoesAlsoWhereAFingerWantsToHoldIt) {
  constexpr glm::ivec2 last{1, 6};
  MergeDialogWorld world;
  Merge().CurrentMeta()->BoardData = R"(["301;0;0;;","301;0;0;;"])";
  world.Open();
  ScopeManager::Instance().CreateTask(
      ServiceScopeType::MainSceneScope,
      world.Dialog().Board().ShowTaken({.Taken = Merge().Board().TakeAll(), .Paid = {{}, {}}}));
  Finger{world}.Fling(world.PlaceOf(last), {0.02f, 0}, 60);
  EXPECT_FALSE(world.Dialog().Board().ItemAt(last));
}

TEST(MergeInfoDialog, TheLessonOfTheGiftsSaysWhatTheirTreeShowsUntilThePlayerMovesOn) {
  MergeDialogWorld world(EventWithGifts());
  world.Tap(world.Dialog().GeneratorButton());
  world.Tap(world.Dialog().GeneratorButton());
  world.Drag(First, Second);
  world.Tap(world.Dialog().SelectedItemButton());
  world.Run(5);
  world.TapInDialog("Content/Close");
  ASSERT_TRUE(HeadlessGame::TopDialog<MergeInfoDialog>()) << "the lesson waits until he is back at the board";
  world.Run(1);
  std::vector<glm::ivec2> gifts;
  for (const glm::ivec2 cell : MergeBoard::AllCells())
    if (world.IdAt(cell) == 401) gifts.push_back(cell);
  ASSERT_EQ(gifts.size(), 2u);
  for (int tap = 0; tap < 2; ++tap) {
    world.Tap(world.Dialog().SelectedItemButton());
    world.Run(0.15);
  }
  world.TapInDialog("Content/Close");
  ASSERT_TRUE(HeadlessGame::TopDialog<MergeInfoDialog>()) << "the second tap does not lock him in the item tree";
  world.Run(1);
  world.Drag(gifts[0], gifts[1]);
  world.Run(2);
  for (int tap = 0; tap < 2; ++tap) world.Tap(world.Dialog().SelectedItemButton());  // the second one closes nothing
  world.Run(1);
  const auto isExplained = [] { return CameraService::Instance().Container().GetInTree<TutorialBubble>() != nullptr; };
  ASSERT_TRUE(HeadlessGame::TopDialog<MergeItemTreeDialog>());
  EXPECT_TRUE(isExplained());
  HeadlessGame::TopDialog<MergeItemTreeDialog>()->AnyInputTriggered();
  world.Run(0.1);
  EXPECT_FALSE(isExplained());
}

// Otherwise the player would have to end the game, because the lesson waits for two gifts that are gone.
TEST(MergeInfoDialog, MovesOnAnotherDeviceEndALesson) {
  MergeDialogWorld world(EventWithGifts());
  world.Tap(world.Dialog().GeneratorButton());
  world.Tap(world.Dialog().GeneratorButton());
  world.Drag(First, Second);
  world.Run(5);
  world.PressBack();
  ASSERT_TRUE(HeadlessGame::TopDialog<MergeInfoDialog>());
  pb::MergeInfoMeta info;
  info.set_eventid(41);
  info.set_hasseenjoindialog(true);
  info.set_totalcollectedenergydata("1,30");
  info.set_energycount(7);
  info.set_boarddata(R"(["102;0;0;;","101;0;0;;","101;0;0;;"])");
  Merge().OnAnswer(MergeResponseStatus::NeedSync, &info, 2);
  world.Run(1);
  world.Drag({1, 6}, {2, 6});
  EXPECT_EQ(world.IdAt({2, 6}), 102);
  world.PressBack();
  world.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

TEST(MergeInfoDialog, ALessonGoesWithTheBoardThatAnotherDialogHides) {
  MergeDialogWorld world(EventWithGifts());
  world.Tap(world.Dialog().GeneratorButton());
  world.Tap(world.Dialog().GeneratorButton());
  world.Drag(First, Second);
  world.Run(5);
  EXPECT_TRUE(world.Root().GetInTree<TutorialBackground>());
  SettingsDialog::Open();
  world.Run(0.5);
  EXPECT_FALSE(world.Root().GetInTree<TutorialBackground>());
  world.PressBack();
  world.Run(1);
  world.PressBack();
  world.Run(1);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
}

TEST(MergeInfoDialog, CountsEnergyAlsoAfterAnotherDialogHasHiddenIt) {
  MergeDialogWorld world;
  Merge().OnEnergyChanged();  // the dialog begins to count the energy
  SettingsDialog::Open();
  world.Run(0.5);
  world.PressBack();
  world.Run(1);
  const int before = Merge().EnergyCount();
  world.Tap(Vec3(world.PlaceOf(Energy), 0));
  world.Tap(Vec3(world.PlaceOf(Energy), 0));
  world.Run(3);
  ASSERT_EQ(Merge().EnergyCount(), before + 3);
  EXPECT_EQ(world.TextInDialog("Content/Bottom/Energy/Plate/Text"), std::to_string(before + 3));
}

TEST(MergeWinDialog, AsksForItsTapAlsoWhenAnotherOneHasHiddenIt) {
  HeadlessGame game({.Level = 30});
  MergeWinDialog::Open();
  SettingsDialog::Open();
  game.Run(1);
  game.PressBack();
  game.TapInDialog("Touch");
  EXPECT_FALSE(HeadlessGame::TopDialog<MergeWinDialog>());
}
}  // namespace
}  // namespace game
