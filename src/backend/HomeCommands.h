#pragma once
#include "backend/CommandGroup.h"
#include "foundation/containers/Listed.h"

namespace game {
// The commands that a feature sends whenever the home screen opens. Each feature lists its own in its source file:
//   static const Listed<HomeCommands> Legal{{HomeCommands::Place::Legal, [](CommandList& commands) { ... }}};
struct HomeCommands {
  // All travel in one request, in this order. Blank lines let two people add features without a merge conflict.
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
  void (*Add)(CommandList& commands);  // adds only what is due
};

// Commands that tell for which steps the player was paid prizes. They travel in the same request as the inventory,
// which holds the prizes: neither may reach the server without the other. Stored commands override
// PriorityCommand::PayingEvent instead.
struct InventoryCommands {
  enum class Place {
    KeyChallenge,
  };
  Place At;
  void (*Add)(CommandList& commands);  // adds only what the server has yet to hear
};

// The same as HomeCommands, but sent when the player comes back to a game that was asleep.
struct FocusInCommands {
  enum class Place {
    Events,

    Social,

    Support,
  };
  Place At;
  void (*Add)(CommandList& commands);
};
}  // namespace game
