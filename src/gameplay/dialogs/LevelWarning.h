#pragma once
#include "foundation/containers/Listed.h"

namespace game {
// A page that tells what the player loses if he leaves the level now. Each feature lists its own, in its own source
// file, as Listed<LevelWarning>.
struct LevelWarning {
  // The most painful loss is shown first. Blank lines between the entries keep changes of two features from
  // conflicting.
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

// What winning the level would bring for an event, and leaving it does not. Shown on the page Initial. Features list
// theirs as Listed<LevelLoss>.
struct LevelLoss {
  int At;
  const char* Picture;
  int (*Count)();  // 0 while the event is not played
};
}  // namespace game
