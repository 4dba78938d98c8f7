// A live event as features build one, in this file alone: a service, a table, a command that must arrive, a dialog, a
// page that warns and a thing on the heap. It edits no file of others, so two such events can be built side by side.
#include <gmock/gmock.h>
#include <syncTosAcceptedTimeMessage.pb.h>

#include "backend/GameBackendService.h"
#include "backend/StoredCommandOf.h"
#include "database/MetaDao.h"
#include "database/dao/PriorityCommandMetaDao.h"
#include "engine/scene/ComponentClass.h"
#include "events/SetupEvents.h"
#include "gameplay/dialogs/LevelWarning.h"
#include "gameplay/items/BaseItem.h"
#include "gameplay/items/EventItem.h"
#include "levels/data/ItemTypeService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/ControllerInjectorBase.h"
#include "tests/database/TableTest.h"
#include "tests/gameplay/LevelGame.h"
#include "ui/dialogs/DialogBase.h"
#include "ui/dialogs/DialogService.h"

namespace game {
bool isPicnicOn = false;  // set by the tests of this file
bool IsPicnicOn() {
  return isPicnicOn;
}

struct PicnicEntity {
  int Id = 0;  // of the event
  int Stars = 0;
  static const TableOf<PicnicEntity> Table;
};
const TableOf<PicnicEntity> PicnicEntity::Table{"picnic",
                                                {{"id", &PicnicEntity::Id, GivenKey}, {"stars", &PicnicEntity::Stars}}};
class PicnicDao final : public InUserData<PicnicDao, MetaDao<PicnicEntity>> {};

// Uses the message of another command, since the picnic has none of its own.
class SetPicnicCommand final : public StoredCommandOf<PriorityCommandType(98), pb::SYNC_TOS_ACCEPTED_TIME_MSG,
                                                      pb::SyncTosAcceptedTimeMessage, NoBody> {
 public:
  SetPicnicCommand() = default;
  explicit SetPicnicCommand(int stars) { _request.set_tosid(stars); }

 private:
  std::span<const StoredField> Fields() const override {
    static constexpr StoredField fields[] = {{"stars", Request::kTosIdFieldNumber}};
    return fields;
  }
  void OnReply(const Answer&) override {}
  void OnFailure(ReplyReason) override {}
};
STORED_COMMAND(SetPicnicCommand);

class PicnicDialog : public DialogBase {
 public:
  void Initialize() {}
};
COMPONENT(PicnicDialog);

class PicnicService final
    : public ControllerInjectorBase<PicnicService, ServiceScopeType::ApplicationScope, ListenerPlace::Events> {
  void OnLevelWon(int starCount) override {
    if (!isPicnicOn) return;
    const auto row = std::make_shared<PicnicEntity>(PicnicEntity{.Id = 5, .Stars = starCount});
    PicnicDao::Instance().InsertOrUpdateEntity(row);
    GameBackendService::Instance().Send(std::make_shared<SetPicnicCommand>(starCount));
    DialogFlowTask::Register(MainSceneFlowTaskOrder::ItemHuntResult,
                             [] { DialogService::Instance().OpenDialog<PicnicDialog>("Dialogs/PicnicDialog"); });
  }
};
static const Listed<LiveEvent> Picnic{{LiveEvent::Place::ItemHunt, InitializeService<PicnicService>}};
static const Listed<LevelWarning> Warning{{LevelWarning::Place::ItemHunt, "Picnic", IsPicnicOn}};
// The basket looks like a key.
constexpr int Basket = ItemTypeService::MarathonKey4ItemIndex;
static const Listed<EventItem> Baskets{
    {EventItem::Place::TeamBattle, Basket, "Items/EventMatchItem", [] { return int(isPicnicOn); }, [] { return 0; }}};

namespace {
TEST(SampleEvent, KeepsItsRows) {
  TestTable<PicnicDao>();
}
TEST(SampleEvent, HearsOfAWonLevelAndShowsWhatItBrought) {
  isPicnicOn = true;
  LevelGame game({.Level = 15,
                  .Files = {{"Protoforms/Dialogs/PicnicDialog.json",
                             R"({"name": "PicnicDialog", "sorting": "Dialog",
                                 "components": {"PicnicDialog": {"RelativeContainer": "Content"}},
                                 "children": [{"name": "Content", "use": "Kit/Notice"}]})"}}},
                 {.Goals = {{'a', 3}}, .Others = {}});
  EXPECT_EQ(std::ranges::count(GameplayBoardService::Instance().GetAllItems(), Basket, &BaseItem::ItemType), 1);
  game.TapAll("aaa");
  game.RunUntil([] { return InventoryService::Instance().CurrentLevel() == 16; });
  EXPECT_EQ(PicnicDao::Instance().GetLatestJoinedEntry()->Stars, 3);
  EXPECT_EQ(PriorityCommandMetaDao::Instance().GetAllEntries().size(), 1u) << "the server must hear of it";

  SceneManager::Instance().OpenMainScene();
  game.RunUntilSceneIsOpen();
  game.Run(2);
  EXPECT_TRUE(HeadlessGame::TopDialog<PicnicDialog>());
  isPicnicOn = false;
}
}  // namespace
}  // namespace game
