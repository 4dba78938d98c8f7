#pragma once
#include "analytics/Payload.h"
#include "foundation/containers/Listed.h"

namespace game {
// Parts of records that only features know. This folder cannot include features, so each lists its part in its own
// source file.

// The number, name and seed of the loaded level.
struct LoadedLevelSource {
  int At;
  Payload (*Info)();
};
Payload GetLoadedLevelInfo();
// For how many seconds keys still count twice; negative when that is over.
struct DoubleKeysSource {
  int At;
  int64_t (*RemainingTime)();
};

// Records of levels and of scene changes tell which live events are played. Each event lists itself:
//   static const Listed<ActiveEventSource> Active{{.At = ActiveEventSource::Place::KeyChallenge,
//       .Key = "key_challenge", .EventId = [] { return IsPlaying() ? CurrentEventId() : 0; },
//       .AddToLevelEnd = [](Payload& info) { info.Add("key_collected", ...); }}};
struct ActiveEventSource {
  enum class Place {
    KeyChallenge,
    HelmetRush,
    DuckRace,
    TeamChest,
    JetpackRide,
    SpaceTrip,
    SeasonPass,
    StarRace,
    TeamBattle,
    MissionCenter,
    TreasureCave,
    Merge,
    ItemHunt,
  };
  Place At;
  const char* Key;
  int (*EventId)();  // 0 while it is not played
  // Null if the event has nothing to add there.
  void (*AddToLevelStart)(Payload& eventInfo) = nullptr;
  void (*AddToLevelEnd)(Payload& eventInfo) = nullptr;
  void (*AddToInventoryChange)(Payload& eventInfo) = nullptr;

  // {"key_challenge": 7, "mine_dash": 12}
  static Payload GetActiveEvents();
};
}  // namespace game
