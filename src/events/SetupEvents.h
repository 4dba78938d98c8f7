#pragma once
#include "foundation/containers/Listed.h"
#include "foundation/scopes/InitializeService.h"

namespace game {
// A live event, which is set up when the game starts. Each lists its service in its own source file:
//   static const Listed<LiveEvent> DuckRace{{LiveEvent::Place::DuckRace, InitializeService<DuckRaceEventService>}};
struct LiveEvent {
  // The order in which events are set up and hear of levels. The blank lines let two people add events without a
  // conflict.
  enum class Place {
    CrownRush,

    Marathon,

    HelmetRush,

    DuckRace,

    TeamChest,

    JetpackRide,

    SpaceTrip,

    RivetPass,

    RiriDuda,

    TeamBattle,

    MissionCenter,

    TreasureCave,

    Merge,

    ItemHunt,
  };
  Place At;
  void (*Initialize)();
};
void SetupEvents();
}  // namespace game
