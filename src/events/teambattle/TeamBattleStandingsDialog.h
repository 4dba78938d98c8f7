#pragma once
#include "events/standings/StandingsDialog.h"

namespace game {
class ActionButton;
class DialogTimer;
class FillBar;
class TabButton;

// The standings of the battle: all teams, and the members of the player's own on a second tab. Above them stands his
// own road.
class TeamBattleStandingsDialog : public StandingsDialog {
 protected:
  // To be called by Initialize.
  void ShowStandings();
  // Called when the lists are shown.
  virtual void OnStandingsReceived() {}
  ActionButton& RoadButton() const;
  EventStandings& Teams() const { return *_teams; }

 private:
  const char* OfflineTerm() const override { return "no_connection_alert"; }
  void AskForPlayers() override;
  void ShowRoad();
  void ShowTab(bool isTeams);

  Ref<FillBar> _roadBar;
  Ref<ActionButton> _roadButton;
  Ref<DialogTimer> _timer;
  Ref<TabButton> _teamsTab, _membersTab;
  Ref<EventStandings> _teams;
  FIELDS(StandingsDialog, _roadBar, _roadButton, _timer, _teamsTab, _membersTab, _teams)
};
}  // namespace game
