#pragma once
#include "foundation/containers/Listed.h"
#include "mainscene/displays/DisplayType.h"

namespace game {
// The lesson about a tile of the home screen: a hand points at it until the player taps it, and that tap explains what
// the tile is for. Each feature lists its own in its own source file:
//   static const Listed<DisplayLesson> Lesson{{DisplayLesson::Place::DuckRace, EventType::DuckRace,
//                                              DisplayType::DiviVori, "DiviVoriTutorialDialog"}};
struct DisplayLesson {
  // After a level, the first lesson is shown that is due and whose tile is visible. The others wait for later levels.
  // The empty lines between the places let two people add lessons without a conflict.
  enum class Place {
    SuperBall,

    Merge,

    MissionCenter,

    RivetPass,

    CoinFrenzy,

    DailyBonus,

    Marathon,

    HelmetRush,

    ItemHunt,

    DuckRace,

    RiriDuda,

    TeamChest,

    JetpackRide,

    TeamBattle,

    TreasureCave,
  };
  Place At;
  int EventType;
  DisplayType Tile;
  // The step tutorial that the tap opens, below Dialogs/Tutorial. Without one the tile does what it always does.
  const char* Dialog = nullptr;
  // Whether the lesson is due. Called after a level, and again when its turn comes. Without it, the live event of that
  // type decides.
  bool (*IsWanted)() = nullptr;

  bool IsDue() const;
};
}  // namespace game
