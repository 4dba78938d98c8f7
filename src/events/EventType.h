#pragma once
#include "foundation/Namespace.h"

namespace game {
// The kinds of live events, by the numbers under which the server, the tables and the lessons know them.
struct EventType {
  enum : int {
    CrownRush = 1,
    DuckRace = 2,
    Marathon = 3,  // the key challenge
    HelmetRush = 4,
    TeamChest = 5,
    JetpackRide = 8,
    SpaceTrip = 9,
    RiriDuda = 10,  // the star race
    TeamBattle = 11,
    MissionCenter = 12,
    TreasureCave = 13,
    Merge = 14,
    ItemHunt = 15,
    DailyBonus = 99,
    RivetPass = 100,
    SuperBall = 101,
    CoinFrenzy = 102,
    Collection = 999,
  };
  // What this game tells the server that it can play.
  static constexpr int AvailableEventTypes[] = {DuckRace,      Marathon,     HelmetRush, TeamChest,
                                                JetpackRide,   SpaceTrip,    RiriDuda,   TeamBattle,
                                                MissionCenter, TreasureCave, Merge,      ItemHunt};
};
}  // namespace game
