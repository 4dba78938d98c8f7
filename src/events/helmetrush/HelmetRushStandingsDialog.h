#pragma once
#include <vector>

#include "events/standings/StandingsDialog.h"

namespace card::protobuf::messages {
class HelmetRushParticipantMeta;
}

namespace game {
class ActionButton;
class FillBar;

// The standings of the race, and above them the player's own road, if he has one.
class HelmetRushStandingsDialog : public StandingsDialog {
 protected:
  using Participants = std::vector<card::protobuf::messages::HelmetRushParticipantMeta>;

  // Call this from Initialize.
  void ShowStandings(bool isEventFinished);
  virtual void OnOpened() = 0;
  // Called when the server's list has come.
  virtual void OnStandingsReceived(const Participants& participants, const EventStandings::Players& players) = 0;
  ActionButton& RoadButton() const;

 private:
  void AskForPlayers() override;
  void ShowRoad(bool isEventFinished);
  void Read(const Participants& participants);

  Ref<FillBar> _roadBar;
  Ref<ActionButton> _roadButton;
  FIELDS(StandingsDialog, _roadBar, _roadButton)
};
}  // namespace game
