#include "events/EventsDataService.h"

#include <eventMetaData.pb.h>
#include <eventVersionDatum.pb.h>
#include <gmock/gmock.h>

#include "database/dao/events/DuckRaceMetaDao.h"
#include "database/dao/events/EventDaos.h"
#include "database/dao/events/OpponentDaos.h"
#include "events/EventServiceBase.h"
#include "events/EventType.h"
#include "tests/support/ServiceWorld.h"
#include "tests/support/Story.h"

namespace game {
namespace {
using testing::ElementsAre;

// The data of an event that consists of one number.
struct TargetData {
  explicit TargetData(const std::string& text) : Target(std::atoi(text.c_str())) {}
  bool IsUsable() const { return Target > 0; }
  int Target;
};

template <class Dao, int Type, class MetaTable = void>
class TestEvent final : public CatalogueEventServiceBase<TestEvent<Dao, Type, MetaTable>, Dao, TargetData, MetaTable> {
 public:
  int GetEventType() const override { return Type; }
  int UnlockLevel() const override { return 1; }

 private:
  void OnCatalogueStored(bool isCurrentEventChanged) override {
    this->SetCurrentEvent(this->ActiveEvent());
    Say(fmt::format("{}: event {}{}", Type, this->CurrentEventId(), isCurrentEventChanged ? ", changed" : ""));
  }
  void OnCurrentEventShown() override { Say(fmt::format("{}: shown", Type)); }
};
using Race = TestEvent<DuckRaceEventDao, EventType::DuckRace, DuckRaceMetaDao>;
using Stars = TestEvent<RiriDudaEventDao, EventType::RiriDuda>;
using Keys = TestEvent<MarathonEventDao, EventType::Marathon>;

class EventsDataServiceTest : public testing::Test {
 protected:
  EventsDataServiceTest() {
    Race::Instance().Initialize();
    Keys::Instance().Initialize();
    Stars::Instance().Initialize();
  }
  static void Add(EventsDataService::Catalogue& catalogue, int type, int64_t id, const char* data, int64_t end = 100) {
    auto& event = *catalogue.Add();
    event.set_type(type);
    event.set_id(id);
    event.set_data(data);
    event.set_startdate(ServiceWorld::Start - 100);
    event.set_enddate(int(ServiceWorld::Start + end));
    event.set_version(3);
  }
  static void Receive(const EventsDataService::Catalogue& catalogue) {
    EventsDataService::Instance().OnEventDataListReceived(catalogue);
  }
  ServiceWorld World;
};

TEST_F(EventsDataServiceTest, EachTypeHearsOfItsEventsInAFixedOrder) {
  EventsDataService::Catalogue catalogue;
  Add(catalogue, EventType::DuckRace, 7, "10");
  Add(catalogue, EventType::TeamChest, 8, "10");  // known to the game, and not set up
  Add(catalogue, EventType::RiriDuda, 9, "10");
  Add(catalogue, EventType::RiriDuda, 10, "10", 200);
  Add(catalogue, EventType::Marathon, (1ll << 32) + 5, "10");
  Receive(catalogue);
  EXPECT_THAT(Told(), ElementsAre("3: event 5", "10: event 10", "2: event 7"));

  std::vector<std::string> versions;
  for (const auto& version : GameEventCallbackService::Instance().GetLatestVersionData())
    versions.push_back(fmt::format("{}: {} v{}", version.type(), version.id(), version.version()));
  EXPECT_THAT(versions, ElementsAre("2: 7 v3", "3: 5 v3", "10: 10 v3"));
}

TEST_F(EventsDataServiceTest, AnEventThatCannotBePlayedIsNoEvent) {
  EventsDataService::Catalogue catalogue;
  Add(catalogue, EventType::DuckRace, 7, "0");
  World.ExpectError("Could not parse Mine Dash event json data: 0 Event id: 7");
  Receive(catalogue);
  EXPECT_THAT(Told(), ElementsAre("2: event 0"));
}

// A card season without an id ended the game, and each later start of it.
TEST_F(EventsDataServiceTest, AnEventWithoutAnIdIsLeftOut) {
  EventsDataService::Catalogue catalogue;
  Add(catalogue, EventType::DuckRace, 0, "10");
  World.ExpectError("An event of type 2 cannot be played: it has no id");
  Receive(catalogue);
  EXPECT_THAT(Told(), ElementsAre());
}

TEST_F(EventsDataServiceTest, TellsWhatHasChangedAndKeepsWhatThePlayerHasSeen) {
  EventsDataService::Catalogue first, same, other;
  Add(first, EventType::DuckRace, 7, "10");
  Add(other, EventType::DuckRace, 7, "20");
  Receive(first);
  Race::Instance().TryChangeCurrentEventIndicatorStateToShown();
  Receive(first);
  Receive(other);
  Race::Instance().TryChangeCurrentEventIndicatorStateToShown();
  EXPECT_THAT(Told(), ElementsAre("2: event 7", "2: shown", "2: event 7", "2: event 7, changed"));
  EXPECT_EQ(Race::Instance().CurrentEventData()->Target, 20);
}

TEST_F(EventsDataServiceTest, ForgetsEventsThatEndedMonthsAgo) {
  constexpr int64_t day = 86400;
  EventsDataService::Catalogue first, next;
  for (const int id : {5, 6, 7}) {
    Add(first, EventType::DuckRace, id, "10", id == 5 ? 20 * day : day);
    if (id == 7) continue;  // he has never joined it
    DuckRaceMetaDao::Instance().InsertOrUpdateEntity(
        std::make_shared<DuckRaceMetaEntity>(DuckRaceMetaEntity{.Id = id}));
    DuckRaceOpponentDao::Instance().InsertOrUpdateOpponents(id, {});
  }
  const auto known = [](auto& table) {
    std::string ids;
    for (const auto& row : table.GetAllEntries()) ids += fmt::format("{} ", row->Id);
    return ids;
  };
  const auto all = [&] {
    return known(DuckRaceEventDao::Instance()) + "| " + known(DuckRaceMetaDao::Instance()) + "| " +
           known(DuckRaceOpponentDao::Instance());
  };
  Receive(first);
  World.Pass(100 * day);
  Add(next, EventType::DuckRace, 8, "10", 101 * day);
  Receive(next);
  EXPECT_EQ(all(), "5 6 8 | 5 6 | 5 6 ") << "the fifth ended only weeks ago, and the sixth may still have to pay him";
  DuckRaceMetaDao::Instance().InsertOrUpdateEntity(std::make_shared<DuckRaceMetaEntity>(DuckRaceMetaEntity{.Id = 8}));
  Receive(next);
  EXPECT_EQ(all(), "5 8 | 5 8 | 5 ");
}
}  // namespace
}  // namespace game
