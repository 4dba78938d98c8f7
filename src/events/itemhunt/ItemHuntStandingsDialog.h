#pragma once
#include "events/standings/StandingsDialog.h"

namespace game {
class ItemHuntBoostBar;

// The standings of the hunt: the first three stand on a podium, beside the bar that the player fills, and the others in
// the list below.
class ItemHuntStandingsDialog : public StandingsDialog {
 protected:
  virtual void OnStandingsReceived(const EventStandings::Players& players) = 0;
  ItemHuntBoostBar& BoostBar() const;

 private:
  void AskForPlayers() override;
  const char* OfflineTerm() const override { return "no_connection_alert"; }

  std::vector<std::string> _placeTemplates;  // of the podium, from the first place on
  Ref<SceneObject> _podium;
  Ref<ItemHuntBoostBar> _boostBar;
  FIELDS(StandingsDialog, _placeTemplates, _podium, _boostBar)
};
}  // namespace game
