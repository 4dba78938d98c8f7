#pragma once
#include "foundation/containers/Listed.h"
#include "foundation/scopes/InitializeService.h"

namespace game {
// A live event, which is set up when the game starts. Each lists its service in its own source file:
//   static const Listed<LiveEvent> DuckRace{{LiveEvent::Place::DuckRace, InitializeService<DuckRaceEventService>}};
struct LiveEvent {
  // In this order they are set up, and hear of levels. Room between the lines lets two people work on two events.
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
