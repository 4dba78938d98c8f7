/*
 * Fills the standings in two stages. ShowStandings sets up the timer, the tabs and the road from
 * what the service already knows, and then hands over to the base class. AskForPlayers requests
 * the lists; its answer fills the teams here, gives the members to the base class, and then calls
 * OnStandingsReceived for derived dialogs. If the lists can't be had, the dialog closes with the
 * offline reason.
 */
#include "events/teambattle/TeamBattleStandingsDialog.h"

#include "events/teambattle/TeamBattleEventService.h"
#include "mainscene/rewards/FillBar.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/TabButton.h"

namespace game {
static TeamBattleEventService& Battle() {
  return TeamBattleEventService::Instance();
}

void TeamBattleStandingsDialog::ShowStandings() {
  _timer->Initialize([] { return Battle().RemainingTime(); }, {});
  _teamsTab->AssignAction({this, [this] { ShowTab(true); }});
  _membersTab->AssignAction({this, [this] { ShowTab(false); }});
  // Road() is the dialog's own object, Battle().Road() is the data. Without data the object is
  // hidden, and ShowRoad must not run, because it dereferences the pointer.
  Road().SetActive(Battle().Road());
  if (Battle().Road()) ShowRoad();
  StandingsDialog::ShowStandings();
  ShowTab(true);
}
ActionButton& TeamBattleStandingsDialog::RoadButton() const {
  return *_roadButton;
}
void TeamBattleStandingsDialog::ShowTab(bool isTeams) {
  _teamsTab->Select(isTeams);
  _membersTab->Select(!isTeams);
  _teams->Object().SetActive(isTeams);
  Standings().Object().SetActive(!isTeams);
}

void TeamBattleStandingsDialog::AskForPlayers() {
  const auto show = [this](const TeamBattleEventService::Standings& standings) {
    const auto* event = Battle().CurrentEventData();
    const auto members = standings.Members.List([event](int rank) { return event->PlayerRankRewards(rank); });
    if (members.empty()) return CloseWithReason(OfflineTerm());
    EventStandings::Players teams;
    for (const auto& each : standings.Teams) {
      // The rank comes from the position in the answer, so the order of the teams matters: the
      // first gets 1, and two teams with equal progress still get different ranks.
      const int rank = int(teams.size()) + 1;
      teams.push_back(std::make_shared<StandingsPlayer>(rank, each.Id, each.Name, each.BadgeId, each.Progress,
                                                        event->ChestOf(rank)));
      teams.back()->Rewards = event->TeamRankRewards(rank);
    }
    _teams->Show(teams);
    Receive(members);
    // Must stay last, since derived dialogs may rely on both lists being filled.
    OnStandingsReceived();
  };
  Battle().GetStandings({this, show}, CloseOffline());
}

// The bar begins at the progress that the player has seen last.
void TeamBattleStandingsDialog::ShowRoad() {
  const auto& road = *Battle().Road();
  if (Battle().IsRestrained()) {
    _roadButton->Object().SetActive(false);
    return _roadBar->ShowClosed(road.Steps(), "new_member");
  }
  // The cap keeps Delta from going below 0. Seen 30 with a progress of 50 starts the bar at 30
  // with a Delta of 20; seen 60 with a progress of 50 starts it at 50 with a Delta of 0.
  const int seen = std::min(Battle().SeenProgress(), Battle().UserProgress());
  const auto [step, points] = road.PlaceOf(seen);
  constexpr int many = 5;
  _roadBar->Initialize({.Stages = road.Steps(),
                        .Stage = step,
                        .InStage = points,
                        .Delta = Battle().UserProgress() - seen,
                        .IsFast = Battle().ClaimableStepCount() > many,
                        .IsEventFinished = Battle().IsResultDue()});
}
}  // namespace game
