#pragma once
#include "foundation/containers/Listed.h"

namespace game {
// A page that tells what the player loses if he leaves the level now. Each feature lists its own, in its own source
// file, as Listed<LevelWarning>.
struct LevelWarning {
  // The most painful loss is shown first. Room between the lines lets two people work on two features.
  enum class Place {
    SuperBall,

    TreasureCave,

    CrownRush,

    SpaceTrip,

    JetpackRide,

    HelmetRush,

    ItemHunt,

    Initial,
  };

  Place At;
  // Ends the names of its templates: QuitLevelWarningContent... and EgoWarningContent...
  const char* Name;
  bool (*IsWanted)();
};

// What a won level would bring for an event, and a left one does not. It stands on the page Initial. Features list it as
// Listed<LevelLoss>.
struct LevelLoss {
  int At;
  const char* Picture;
  int (*Count)();  // 0 while the event is not played
};
}  // namespace game
