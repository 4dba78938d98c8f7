// The catalogue that the end of a level asks for may come late, when the player has opened the event's dialog already.
#include <TeamChest/getTeamChestInfoResponseMessage.pb.h>
#include <getSpaceTripInfoResponseMessage.pb.h>
#include <gtest/gtest.h>
#include <joinSpaceTripResponseMessage.pb.h>
#include <messageTypes.pb.h>

#include "events/spacetrip/SpaceTripGameDialog.h"
#include "events/teamchest/TeamChestInfoDialog.h"
#include "shop/pass/RivetPassEventService.h"
#include "social/teams/SocialService.h"
#include "tests/events/EventStories.h"
#include "tests/support/HeadlessGame.h"
#include "tests/support/LiveEvent.h"
#include "tests/support/TeamMember.h"

namespace game {
namespace {
void OpenChests() {
  DialogService::Instance().OpenDialog<TeamChestInfoDialog>("Dialogs/TeamChest/TeamChestInfoDialog");
}
void OpenPass() {
  auto& pass = RivetPassEventService::Instance();
  pass.OnInfoDialogExplained();
  pass.OnLevelWon(4);  // a whole step
  pass.ShowInfoDialog(RivetPassInfoDialogOpenReason::Normal);
}
struct Moment {
  const char* Name;
  int Type;
  void (*Open)();
  double Seconds;                // until the catalogue comes
  const char* Button = nullptr;  // which the player taps then
  friend void PrintTo(const Moment& moment, std::ostream* out) { *out << moment.Name; }
};
constexpr Moment Moments[] = {
    {"TheChestsAreShown", EventType::TeamChest, OpenChests, 1, "Content/Road/Bar/Chest0/Chest/Info"},
    {"TheBarOfThePassFills", EventType::RivetPass, OpenPass, 0.6},
    {"TheBuckleOfThePassMoves", EventType::RivetPass, OpenPass, 1.75},
    {"TheLessonWaitsForAShot", EventType::SpaceTrip, SpaceTripGameDialog::Open, 2}};

void AnswerEvents(GameServer& server) {
  pb::GetTeamChestInfoResponseMessage chest;
  chest.mutable_infometa()->add_chestmembers()->set_userid(5000);
  server.Reply(pb::GET_TEAM_CHEST_INFO_MSG, chest);
  pb::GetSpaceTripInfoResponseMessage trip;
  trip.set_status(2);  // has not joined
  server.Reply(pb::GET_SPACE_TRIP_INFO_MSG, trip);
  pb::JoinSpaceTripResponseMessage joined;
  joined.set_status(1);  // his first trip
  joined.mutable_metadata()->set_eventid(41);
  joined.mutable_metadata()->set_ballcount(5);
  server.Reply(pb::JOIN_SPACE_TRIP_MSG, joined);
}

using APostponedEvent = testing::TestWithParam<Moment>;
TEST_P(APostponedEvent, LetsThePlayerTapOnAndLeave) {
  const Moment& moment = GetParam();
  GameServer server;
  AnswerEvents(server);
  const TeamMember player(server);
  HeadlessGame game({.Level = 45, .Files = server.Settings()});
  game.RunUntil([] { return SocialService::Instance().HasTeam(); }, 10);
  LiveEvent event{.Type = moment.Type,
                  .Data = std::ranges::find(EventStory::All(), moment.Type, &EventStory::Type)->Data};
  event.Arrive();
  game.Run(0.2);
  moment.Open();
  game.Run(moment.Seconds);
  const Ref dialog = DialogService::Instance().CurrentDialog();
  ASSERT_TRUE(dialog);

  event.StartsIn = 3600;
  event.Arrive();
  game.Run(1);
  if (moment.Button) game.TapInDialog(moment.Button);
  game.PressBack();
  game.Run(1);
  EXPECT_FALSE(dialog);
}
INSTANTIATE_TEST_SUITE_P(While, APostponedEvent, testing::ValuesIn(Moments), testing::PrintToStringParamName());
}  // namespace
}  // namespace game
