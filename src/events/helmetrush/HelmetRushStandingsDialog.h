#pragma once
#include <vector>

#include "events/standings/StandingsDialog.h"

namespace card::protobuf::messages {
class HelmetRushParticipantMeta;
}

namespace game {
class ActionButton;
class FillBar;

// The standings of the race. Above them stands the player's own road, where he has one.
class HelmetRushStandingsDialog : public StandingsDialog {
 protected:
  using Participants = std::vector<card::protobuf::messages::HelmetRushParticipantMeta>;

  // From Initialize.
  void ShowStandings(bool isEventFinished);
  virtual void OnOpened() = 0;
  // The list is here.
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
