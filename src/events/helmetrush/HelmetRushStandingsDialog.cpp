/*
 * Shared base of the info and result dialogs: draws the road, fetches the players and passes them
 * to the derived dialog. AskForPlayers calls OnOpened and sends the request, and Read turns the
 * answer into rows.
 */
#include "events/helmetrush/HelmetRushStandingsDialog.h"

#include <HelmetRush/helmetRushParticipantMeta.pb.h>

#include "events/helmetrush/HelmetRushEventService.h"
#include "mainscene/rewards/FillBar.h"
#include "ui/interactables/ActionButton.h"

namespace game {
void HelmetRushStandingsDialog::ShowStandings(bool isEventFinished) {
  const bool hasRoad = HelmetRushEventService::Instance().Marathon();
  Road().SetActive(hasRoad);
  // Drawn before the players are asked for, because OnOpened may move the seen progress up to the
  // current one, and the bar would have nothing left to fill.
  if (hasRoad) ShowRoad(isEventFinished);
  StandingsDialog::ShowStandings();
}
void HelmetRushStandingsDialog::AskForPlayers() {
  OnOpened();
  HelmetRushEventService::Instance().GetParticipants(
      {this, [this](const Participants& participants) { Read(participants); }}, CloseOffline());
}
void HelmetRushStandingsDialog::Read(const Participants& participants) {
  // An empty list counts as a failed load, so OnStandingsReceived gets at least one participant.
  if (participants.empty()) return CloseWithReason("helmet_rush_load_failed");
  const auto players =
      EventStandings::Read(participants, [](int rank) { return HelmetRushEventService::Instance().RankRewards(rank); });
  Receive(players);
  OnStandingsReceived(participants, players);
}
ActionButton& HelmetRushStandingsDialog::RoadButton() const {
  return *_roadButton;
}

// The bar begins where the player has last seen it.
void HelmetRushStandingsDialog::ShowRoad(bool isEventFinished) {
  const auto& event = HelmetRushEventService::Instance();
  const auto& road = *event.Marathon();
  const int seen = event.SeenProgress();
  // If 10 was seen and the progress is 14, the bar starts at the place of 10 and fills by 4.
  const auto [step, helmets] = road.PlaceOf(seen);
  _roadBar->Initialize({.Stages = road.Steps(),
                        .Stage = step,
                        .InStage = helmets,
                        .Delta = event.CurrentProgress() - seen,
                        .IsFast = event.HasManySteps(),
                        .IsEventFinished = isEventFinished});
}
}  // namespace game
