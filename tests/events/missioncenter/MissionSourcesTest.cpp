// Seven missions count what the player does in other live events. Here he plays those events, and the tests report
// nothing to the missions themselves.
#include <gmock/gmock.h>

#include "database/dao/UserPropertiesDao.h"
#include "events/duckrace/DuckRaceEventService.h"
#include "events/marathon/MarathonEventService.h"
#include "events/missioncenter/MissionBannerView.h"
#include "events/missioncenter/MissionCenterEventService.h"
#include "events/ririduda/RiriDudaDialogs.h"
#include "events/ririduda/RiriDudaEventService.h"
#include "events/spacetrip/SpaceTripEventService.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "system/ApplicationActionService.h"
#include "tests/events/races/RaceAtHome.h"

namespace game {
namespace {
using enum MissionType;

struct AllEventsAtHome : RaceAtHome {
  AllEventsAtHome() { UserPropertiesDao::Instance().Nickname.Set("Pixel"); }
  static MissionCenterEventService& Center() { return MissionCenterEventService::Instance(); }

  // The player has seen these events. They arrive anew, because those of the stand-in server began an hour ago, which
  // is too early for the missions.
  void BeginOtherEvents() {
    for (const int type : {EventType::HelmetRush, EventType::SpaceTrip, EventType::Marathon, EventType::DuckRace,
                           EventType::RiriDuda, EventType::JetpackRide}) {
      const auto event = GameEventCallbackService::Instance().FindEvent(type)->GetEventDao()->GetActiveBaseEntry();
      LiveEvent{.Type = type, .Data = *event->Data.Text(), .Id = event->Id}.Arrive();
      Game.Run(0.5);
    }
  }
  // The player takes part in a mission center with these missions.
  void BeginMissions(const std::vector<MissionType>& types) {
    BeginOtherEvents();
    std::string missions;
    for (const MissionType type : types)
      missions += fmt::format(R"({}{{"mission_type": {}, "stage_requirements": [1, 2, 3, 4, 100]}})",
                              missions.empty() ? "" : ", ", int(type));
    MissionCenterMetaDao::Instance().RemoveEntry(Center().CurrentEventId());
    LiveEvent{.Type = EventType::MissionCenter,
              .Data = fmt::format(R"({{"segments": [{{"missions": [{}], "chest_rewards": [[], [], [], [], []]}}]}})",
                                  missions),
              .Id = Center().CurrentEventId() + 1,
              .SecondsLeft = _secondsLeft += 1000}
        .Arrive();
    Game.RunUntil([] { return Center().IsPlaying(); }, 5);
  }
  void WinWithKeys(int levels, int keys) {
    for (int i = 0; i < levels; ++i) {
      UserService::Instance().OnLevelStart();
      for (int k = 0; k < keys; ++k) MarathonEventService::Instance().IncreaseCollectCount();
      UserService::Instance().OnLevelWon(3, 0);
      Game.Run(0.5);
    }
  }
  void WinRaces() {
    SpaceTripEventService::Instance().SetTotalProgressAndClaimSteps(1'000'000);
    DuckRaceEventService::Instance().TryJoinEvent({});
    RiriDudaEventService::Instance().SetTutorialAsShown();
    Game.Run(0.5);
    RiriDudaEventService::Instance().SendJoinStage();
    Game.Run(1);
    WinLevels(5);
    Pass(300);
    RiriDudaDialogs::ShowResult();
  }

 private:
  int _secondsLeft = 300'000;  // the one that ends last is played
};

TEST_F(AllEventsAtHome, TheirServicesFeedTheMissions) {
  const struct {
    const char* What;
    std::function<void()> Play;
    std::map<MissionType, int> Progress;
  } cases[] = {
      {"levels with keys",
       [this] { WinWithKeys(3, 2); },
       {{EarnHelmetRushProgress, 7},
        {ReachMarathonStage, 1},
        {CollectMarathonKeys, 6},
        {ReachJetpackRideCheckpoint, 2}}},
      {"races", [this] { WinRaces(); }, {{ReachSpaceTripStage, 9}, {WinDiviVoriStage, 1}, {WinRiriDudaStage, 1}}}};
  for (const auto& [what, play, progress] : cases) {
    std::vector<MissionType> types;
    for (const auto& [type, goal] : progress) types.push_back(type);
    BeginMissions(types);
    play();
    std::map<MissionType, int> reached;
    for (const MissionEntry& each : Center().Stages().Missions) reached[each.Type] = each.Progress;
    EXPECT_EQ(reached, progress) << what;
  }
}

// The board shows one stage after the other, and may be faster than the banners.
TEST_F(AllEventsAtHome, ABannerComesWhenTheSpaceTripShowsItsStage) {
  BeginMissions({ReachSpaceTripStage});
  MainSceneTutorialService::Instance().SetCanShowTutorial(false);
  Center().SetDialogTutorialAsShown();
  Center().AddProgress(ReachSpaceTripStage, 3, 0);
  std::vector<std::string> seen;
  const auto watch = [&] {
    for (int i = 0; i < 60; ++i) {
      Game.Run(0.1);
      const auto* banner = DialogService::Instance().DialogContainer().GetInTree<MissionBannerView>();
      if (!banner || !banner->IsShown()) continue;
      const std::string text = banner->Object().Find("Edge/Banner/Text")->Get<TypesetterTemplate>()->Text();
      if (seen.empty() || seen.back() != text) seen.push_back(text);
    }
  };
  watch();
  EXPECT_THAT(seen, testing::IsEmpty());
  for (const int stage : {1, 2})
    ApplicationActionService::Instance().OnProgressActionTriggered({ProgressActionType::SpaceTripStageReached, stage});
  watch();
  EXPECT_THAT(seen, testing::ElementsAre("Reach stage 1 in Space Trip", "Reach stage 2 in Space Trip"));
}
}  // namespace
}  // namespace game
