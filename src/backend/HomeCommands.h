#pragma once
#include "backend/CommandGroup.h"
#include "foundation/containers/Listed.h"

namespace game {
// What a feature tells the game server whenever the home screen opens. Each lists its own in its own source file:
//   static const Listed<HomeCommands> Legal{{HomeCommands::Place::Legal, [](CommandList& commands) { ... }}};
struct HomeCommands {
  // All travel in one request, in this order. Room between the lines lets two people work on two features.
  enum class Place {
    UserProperties,

    HelmetRush,

    Leaderboard,

    DailyBonus,

    DuckRace,

    Offers,

    Legal,

    Rescue,
  };
  Place At;
  void (*Add)(CommandList& commands);  // only what is due
};

// What must never be told without the inventory, nor the inventory without it: prizes, and the steps that they were paid
// for. It travels in the same request. Stored commands only say PriorityCommand::PayingEvent.
struct InventoryCommands {
  enum class Place {
    KeyChallenge,
  };
  Place At;
  void (*Add)(CommandList& commands);  // only what is untold
};

// The same as HomeCommands for the moment in which the player comes back to a game that was asleep.
struct FocusInCommands {
  enum class Place {
    Events,

    Social,
  };
  Place At;
  void (*Add)(CommandList& commands);
};
}  // namespace game
