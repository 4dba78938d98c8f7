#include "mainscene/displays/MenuDisplayService.h"

#include <getLastShownEventsResponseMessage.pb.h>
#include <gmock/gmock.h>
#include <setLastShownEventMessage.pb.h>
#include <setLastShownEventResponseMessage.pb.h>

#include <set>

#include "database/dao/events/EventDaos.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "events/DefaultEventDisplayService.h"
#include "events/EventServiceBase.h"
#include "mainscene/MainSceneUI.h"
#include "mainscene/displays/EventDisplayBase.h"
#include "mainscene/displays/PassiveDisplay.h"
#include "mainscene/home/HomePage.h"
#include "mainscene/home/PlayButtonContainer.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tools/live/GameServer.h"

namespace game {
using enum DisplayType;

class TestDisplay : public DisplayBase {
 public:
  using DisplayBase::Show;

 private:
  void GetTouchAction(bool) override {}
};
COMPONENT(TestDisplay);

// Counts what has flown into it.
class TestEventDisplay : public EventDisplayBase {
 public:
  int Views = 0;
  bool IsReadyToClaim() override { return false; }
  using EventDisplayBase::CollectSequence;

 private:
  void GetTouchAction(bool) override {}
  void UpdateView() override { ++Views; }
  SceneObject& InstantiateCollectObject(SceneObject& parent) override { return Instantiate("Kit/Badge", &parent); }
};
COMPONENT(TestEventDisplay);

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

std::set<DisplayType> open, ready, blocking;

// A feature that is open, ready or blocking as long as it stands in one of these.
class TestFeature final : public IPrioritizableDisplayService {
 public:
  TestFeature(DisplayType type, const char* tile) : _type(type), _tile(tile) {}
  void InitializeDisplay(int order) override {
    auto& displays = MenuDisplayService::Instance();
    auto& display = Instantiate<TestDisplay>(_tile, &displays.DisplayContainer());
    displays.AddDisplay(_type, display);
    display.Initialize(order);
    display.Show(true);
  }
  bool IsOpenAndAvailable() override { return open.contains(_type); }
  bool IsReadyToOpenFirstTime() override { return ready.contains(_type); }
  bool CanBlockOthersInSamePlace() override { return blocking.contains(_type); }

 private:
  const DisplayType _type;
  const char* const _tile;
};
std::vector<HomeDisplay> Features() {
  std::vector<HomeDisplay> features;
  for (const auto type : {TeamChest, TeamBattle, SpaceTrip, JetpackRide, RiriDuda, DiviVori})
    features.push_back({type, [type] { return std::make_unique<TestFeature>(type, "LeftTile"); }});
  for (const auto type : {SuperBall, RivetPass, Merge, MissionCenter, DailyBonus, StarterOffer, CoinFrenzy, NoAdsOffer})
    features.push_back({type, [type] { return std::make_unique<TestFeature>(type, "RightTile"); }});
  return features;
}

// What the player sees in a column, from above.
std::vector<DisplayType> Column(DisplayAlignment alignment) {
  std::map<float, DisplayType> byHeight;
  for (const auto& [type, display] : MenuDisplayService::Instance().Displays())
    if (display->Active() && display->Alignment() == alignment) byHeight[-display->Object().Position().y] = type;
  std::vector<DisplayType> column;
  for (const auto& [height, type] : byHeight) column.push_back(type);
  return column;
}
std::map<std::string, std::string> WithTiles(std::map<std::string, std::string> files = {}) {
  files["Protoforms/LeftTile.json"] = R"({"name": "Left", "use": "Kit/Tile", "components": {"TestDisplay": {}}})";
  files["Protoforms/RightTile.json"] =
      R"({"name": "Right", "use": "Kit/Tile", "components": {"TestDisplay": {"Alignment": "Right"}}})";
  files["Protoforms/MiddleTile.json"] =
      R"({"name": "Middle", "use": "Kit/Tile", "components": {"TestDisplay": {"Alignment": "Middle"}}})";
  files["Protoforms/UI/MainScene/MenuDisplay/LockedDisplays/Locked.json"] =
      R"({"name": "Locked", "use": "Kit/LockedTile"})";
  return files;
}

TEST(MenuDisplayService, GivesEachBlockOneTileAndTheFirstFiveAPlace) {
  open = ready = blocking = {};
  HeadlessGame game({.Level = 12, .Files = WithTiles()});
  auto& displays = MenuDisplayService::Instance();
  displays.Initialize(Features());
  const struct {
    std::set<DisplayType> Open;
    std::vector<DisplayType> Left, Right;
  } cases[] = {{{}, {}, {}},
               {{DiviVori}, {DiviVori}, {}},
               {{TeamChest, TeamBattle, JetpackRide, DiviVori, RiriDuda}, {TeamChest, JetpackRide, RiriDuda}, {}},
               {{NoAdsOffer, DailyBonus, StarterOffer, CoinFrenzy, Merge, RivetPass, SuperBall},
                {},
                {SuperBall, RivetPass, Merge, CoinFrenzy, StarterOffer}}};
  for (const auto& [features, left, right] : cases) {
    open = features;
    displays.InitializeDisplays();
    EXPECT_EQ(Column(DisplayAlignment::Left), left);
    EXPECT_EQ(Column(DisplayAlignment::Right), right);
    if (features.contains(NoAdsOffer)) {
      displays.FindDisplay<TestDisplay>(Merge)->Show(false);
      EXPECT_THAT(Column(DisplayAlignment::Right),
                  ElementsAre(SuperBall, RivetPass, CoinFrenzy, StarterOffer, DailyBonus));
      displays.FindDisplay<TestDisplay>(Merge)->Show(true);
      EXPECT_EQ(Column(DisplayAlignment::Right), right);
    }
    for (const auto type : features) displays.TryDeRegisterDisplay(type);
  }
}

TEST(MenuDisplayService, LeavesThePlayButtonFreeAlsoBelowANotch) {
  open = {KeyChallenge, TeamChest, JetpackRide, DiviVori, SuperBall, RivetPass, Merge, MissionCenter, CoinFrenzy};
  ready = blocking = {};
  HeadlessGame game({.Level = 12, .Files = WithTiles()});
  std::vector<HomeDisplay> features = Features();
  features.push_back({KeyChallenge, [] { return std::make_unique<TestFeature>(KeyChallenge, "MiddleTile"); }});
  auto& displays = MenuDisplayService::Instance();
  displays.Initialize(features);
  const SceneObject& playButton = MainSceneUI::Instance().HomePage().PlayButton().Object();
  const struct {
    int Width, Height, Notch, Gestures;
  } screens[] = {{540, 960, 0, 0}, {430, 932, 59, 34}, {900, 1000, 50, 25}};
  for (const auto& [width, height, notch, gestures] : screens) {
    Screen::Instance().SetSize(width, height);
    Screen::Instance().SetSafeArea({0, float(gestures), float(width), float(height - notch - gestures)});
    float lowest = 0;
    for (const auto& [type, display] : displays.Displays())
      lowest = std::min(lowest, display->Object().Find("Face/Time")->Get<SpriteRenderer>()->WorldBounds().Min.y);
    EXPECT_GT(lowest, playButton.GetInTree<SpriteRenderer>()->WorldBounds().Max.y) << width << " x " << height;
  }
}

TEST(MenuDisplayService, IntroducesWhatIsNewWhenTheServerHasToldWhatThePlayerKnows) {
  open = ready = blocking = {};
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = WithTiles(server.Settings())});
  ready = {DiviVori, SpaceTrip};
  blocking = {RiriDuda};
  MenuDisplayService::Instance().Initialize(Features());
  EXPECT_THAT(Column(DisplayAlignment::Left), IsEmpty());
  EventsDataService::Instance().OnEventDataListReceived({});
  game.RunUntil([] { return !Column(DisplayAlignment::Left).empty(); }, 5);
  EXPECT_THAT(Column(DisplayAlignment::Left), ElementsAre(SpaceTrip)) << "the star race keeps the other place";
}

struct GameWithTile : HeadlessGame {
  GameWithTile()
      : HeadlessGame({.Level = 12,
                      .Files = {{"Protoforms/Tile.json",
                                 R"({"name": "T", "use": "Kit/Tile", "components": {"TestEventDisplay": {}}})"}}}),
        Display(Instantiate<TestEventDisplay>("Tile", &MenuDisplayService::Instance().DisplayContainer())) {
    open = ready = blocking = {};
    Display.Initialize(0);
  }
  TestEventDisplay& Display;
};

TEST(EventDisplay, ThingsFlyIntoItAndNoneStaysWhenTheirFlightIsCutShort) {
  GameWithTile game;
  auto& display = game.Display;
  const size_t parts = display.Object().Children().size();
  const float seconds = display.PlayCollectSequence(6);
  EXPECT_NEAR(seconds, 0.9f, 0.2f) << "of game time, at the usual speed";
  EXPECT_EQ(display.Object().Children().size(), parts + 1);
  game.Run(seconds + 0.05);
  EXPECT_EQ(display.Views, 6);
  EXPECT_EQ(display.Object().Children().size(), parts);

  display.PlayCollectSequence(3);
  game.Run(0.2);
  display.PlayCollectSequence(1);
  EXPECT_EQ(display.Views, 7) << "shows at once what was still to come";
  EXPECT_EQ(display.Object().Children().size(), parts + 1);
}

TEST(EventDisplay, ABadgeTurnsWhatWasCollectedIntoWhatItIsWorth) {
  GameWithTile game;
  auto& display = game.Display;
  display.SetSpeedMultiplier(1);
  display.CollectSequence().SetCollectText(CollectProgressTextController(30, 3));
  const float seconds = display.PlayCollectSequence(10);
  const auto text = [&] { return display.Object().Find("Collected/Amount/Text")->Get<TextRenderer>()->Text(); };
  game.Run(0.5);
  EXPECT_EQ(text(), "+10");
  game.Run(0.6);
  EXPECT_EQ(text(), "+30");
  game.Run(seconds);
  EXPECT_EQ(display.Views, 10);
}

struct PlainData {
  explicit PlainData(const std::string&) {}
  bool IsUsable() const { return true; }
};
// With an event whose own service has no tile here.
constexpr auto TripData =
    R"({"team_rank_rewards": [{"chest_type": 0, "chest_rewards": [{"reward_type": 2, "amount": 5}]}],
  "user_rank_rewards": [{"reward_type": 2, "amount": 1}],
  "segments": [{"steps": [{"target": 10, "rewards": [{"reward_type": 2, "amount": 2}]}]}]})";
class Trip final : public CatalogueEventServiceBase<Trip, TeamBattleEventDao, PlainData> {
 public:
  int GetEventType() const override { return EventType::TeamBattle; }
  int UnlockLevel() const override { return 40; }
  bool IsOpenAndAvailable() override { return CurrentEvent() && CurrentEvent()->SeenState != IndicatorState::NotShown; }
  bool IsReadyToOpenFirstTime() override { return CurrentEvent() && !IsOpenAndAvailable(); }

 private:
  void OnCatalogueStored(bool) override {
    SetCurrentEvent(ActiveEvent());
    OnCurrentEventChanged();
  }
};
const EventTile TripTile{TeamBattle, EventType::TeamBattle, "LeftTile", "Locked", "level"};

TEST(EventTile, ANewEventAppearsWhenTheServerKnowsAndARefusalIsNotAnsweredAtOnce) {
  open = ready = blocking = {};
  GameServer server;
  HeadlessGame game({.Level = 12, .Files = WithTiles(server.Settings())});
  Trip::Instance().Initialize();
  MenuDisplayService::Instance().Initialize({TripTile.Listing()});
  pb::SetLastShownEventResponseMessage needsSync;
  needsSync.set_status(1);
  server.Reply(pb::SET_LAST_SHOWN_EVENT_MSG, needsSync);
  const auto reports = [&] {
    int count = 0;
    for (const auto& request : server.Requests())
      count += int(std::ranges::count(request.Types, int(pb::SET_LAST_SHOWN_EVENT_MSG)));
    return count;
  };
  LiveEvent{.Type = EventType::TeamBattle, .Data = TripData, .IsShown = false}.Arrive();
  game.Run(9);
  EXPECT_EQ(reports(), 2);
  EXPECT_THAT(Column(DisplayAlignment::Left), IsEmpty());

  server.Reply(pb::SET_LAST_SHOWN_EVENT_MSG, pb::SetLastShownEventResponseMessage());
  game.Run(9);
  EXPECT_EQ(reports(), 1);
  EXPECT_TRUE(MenuDisplayService::Instance().FindDisplay<PassiveDisplay>(TeamBattle)) << "below its level";
  EXPECT_EQ(server.Said<pb::SetLastShownEventMessage>(pb::SET_LAST_SHOWN_EVENT_MSG).event().id(), 41);
}

TEST(EventTile, AnEventThatThePlayerKnowsFromAnotherDeviceIsNotIntroducedAgain) {
  open = ready = blocking = {};
  GameServer server;
  pb::GetLastShownEventsResponseMessage shown;
  shown.add_events()->set_type(EventType::TeamBattle);
  shown.mutable_events(0)->set_id(41);
  server.Reply(pb::GET_LAST_SHOWN_EVENTS_MSG, shown);
  HeadlessGame game({.Level = 12, .Files = WithTiles(server.Settings())});
  Trip::Instance().Initialize();
  MenuDisplayService::Instance().Initialize({TripTile.Listing()});
  LiveEvent{.Type = EventType::TeamBattle, .Data = TripData, .IsShown = false}.Arrive();
  game.Run(2);
  EXPECT_TRUE(MenuDisplayService::Instance().FindDisplay(TeamBattle));
  EXPECT_EQ(server.Said<pb::SetLastShownEventMessage>(pb::SET_LAST_SHOWN_EVENT_MSG).event().id(), 0) << "never told";
}
}  // namespace
}  // namespace game
