#include "levels/dialogs/DialogSlots.h"

#include <gmock/gmock.h>

#include "database/dao/UserPropertiesDao.h"
#include "events/teambattle/TeamBattleEventService.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "gameplay/dialogs/QuitLevelDialog.h"
#include "gameplay/hud/GameplayEventItemCounter.h"
#include "gameplay/hud/GameplayTopPanel.h"
#include "gameplay/hud/GameplayUIService.h"
#include "gameplay/items/BaseItem.h"
#include "gameplay/items/EventItem.h"
#include "levels/data/ItemTypeService.h"
#include "levels/dialogs/BottomDialogSectionBase.h"
#include "levels/dialogs/EventBottomDialogService.h"
#include "levels/dialogs/PrelevelDialog.h"
#include "player/InventoryService.h"
#include "startup/scenes/SceneManager.h"
#include "system/CameraService.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"

namespace game {
namespace {
// A live event of this file alone. It lists what it shows, as real ones do, and is silent in all other tests.
struct Event {
  bool IsPlaying = false;
};
Event event;
const char* IfPlaying(const char* path) {
  return event.IsPlaying ? path : nullptr;
}
bool IsPlaying() {
  return event.IsPlaying;
}
const Listed<PrelevelTag> Tags[] = {
    Listed<PrelevelTag>{{PrelevelTag::Place::DoubleKey, [] { return IfPlaying("Keys"); }}},
    Listed<PrelevelTag>{{PrelevelTag::Place::Coin, [] { return IfPlaying("Coins"); }}},
};
const Listed<BottomDialogSection> Sections[] = {
    Listed<BottomDialogSection>{{BottomDialogSection::Place::DuckRace, &IsPlaying, [] { return "Coins"; }}},
    Listed<BottomDialogSection>{{BottomDialogSection::Place::RiriDuda, &IsPlaying, [] { return "Strip"; }}},
};
const Listed<LevelWarning> Warning{{LevelWarning::Place::TreasureCave, "Event", &IsPlaying}};

struct EventInDialogs : testing::Test {
  EventInDialogs() { event = {true}; }
  ~EventInDialogs() override { event = {}; }
  HeadlessGame Game{{.Level = 15,
                     .Files = {{"Protoforms/Keys.json", R"({"name": "Keys"})"},
                               {"Protoforms/Coins.json", R"({"name": "Coins"})"},
                               {"Protoforms/Strip.json", R"({"name": "Strip", "components": {
                                 "BottomDialogSectionBase": {"Height": 4}}})"},
                               {"Protoforms/Dialogs/Warnings/QuitLevelWarnings/QuitLevelWarningContentEvent.json",
                                R"({"name": "Page", "use":
                                 "Dialogs/Warnings/QuitLevelWarnings/QuitLevelWarningContentInitial"})"}}}};
};

TEST_F(EventInDialogs, FillsThePrelevelDialogInTheOrderOfThePlaces) {
  PrelevelDialog::Open(0);
  Game.Run(0.05);
  SceneObject& dialog = DialogService::Instance().CurrentDialog()->Object();
  EXPECT_TRUE(dialog.Find("Content/Tag1/Coins"));
  EXPECT_TRUE(dialog.Find("Content/Tag2/Keys"));

  auto* strip = dialog.GetInTree<BottomDialogSectionBase>();
  ASSERT_TRUE(strip);
  const float bottom = CameraService::Instance().GetBottomPosition(false);
  const float size = 4 * strip->Object().LocalScale().y;
  EXPECT_LE(size, -bottom - 6.1f) << "it fits below the dialog";
  EXPECT_NEAR(strip->Object().Position().y, bottom - size, 0.01f) << "out of sight at first";
  Game.Run(0.5);
  EXPECT_NEAR(strip->Object().Position().y, bottom, 0.01f);

  EventBottomDialogService::Instance().CloseRegisteredDialog();
  Game.Run(0.5);
  EXPECT_FALSE(DialogService::Instance().IsAnyActiveDialog());
  PrelevelDialog::Open(0);
  EXPECT_TRUE(DialogService::Instance().CurrentDialog()->Object().GetInTree<BottomDialogSectionBase>())
      << "the next dialog has one again";
}

TEST_F(EventInDialogs, LaysItsThingsOnTheHeapAndWarnsWhoLeaves) {
  // A real event has things on the heap, and his team takes part.
  auto& battle = TeamBattleEventService::Instance();
  InventoryService::Instance().SetCurrentLevel(26);
  UserPropertiesDao::Instance().SocialInfoReceivedBefore.Set(true);
  UserPropertiesDao::Instance().TeamId.Set(7);
  LiveEvent{.Type = EventType::TeamBattle,
            .Data = R"({"segments": [{"steps": [{"target": 9, "rewards": [{"reward_type": 2, "amount": 5}]}]}]})"}
      .Arrive();
  TeamBattleMetaDao::Instance().InsertOrUpdateEntity(
      std::make_shared<TeamBattleMetaEntity>(TeamBattleMetaEntity{.Id = 41, .IsTeamJoinedToEvent = true}));
  SceneManager::Instance().OpenGameplayScene();
  Game.RunUntilSceneIsOpen();
  Game.Run(1);
  constexpr int pie = ItemTypeService::TeamBattlePieItemIndex;
  ASSERT_GT(battle.ItemCount(), 0);
  EXPECT_EQ(std::ranges::count(GameplayBoardService::Instance().GetAllItems(), pie, &BaseItem::ItemType),
            battle.ItemCount());
  auto* counter = GameplayUIService::Instance().TopPanel().CounterOf(*EventItem::Find(pie));
  ASSERT_TRUE(counter);
  for (int i = 0; i < 3; ++i) battle.Collect();
  counter->IncreaseDelayedCount();
  EXPECT_EQ(counter->GetCurrentGainedProgress(), 2) << "one is still on its way";

  GameplayUIService::Instance().TryShowPauseDialog();
  Game.TapInDialog("Content/Home");
  Game.TapInDialog("Content/Quit");
  Game.Run(1);
  EXPECT_TRUE(Game.TopDialog<QuitLevelDialog>()) << "the summary comes after the event's page";
  Game.TapInDialog("Content/Quit");
  EXPECT_FALSE(Game.TopDialog<QuitLevelDialog>());
}
}  // namespace
}  // namespace game
