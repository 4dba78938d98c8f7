#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "player/InventoryType.h"

namespace game {
// What the player gets: so many of one thing. Events, chests, offers and gifts all describe it so.
struct RewardData {
  InventoryType RewardType{};
  int Amount = 0;  // seconds for free times and double keys

  // Something that the server sent and the game cannot give. It keeps its place in its list, since places are ranks and
  // steps; nobody grants or shows it.
  bool IsNothing() const { return Amount < 1; }
  // "life", "pack_2", for statistics; "UNKNOWN" for what has no such name.
  std::string_view GetRewardName() const;
  // "2 x 100"
  std::string ToString() const;
  bool operator==(const RewardData&) const = default;
};

// A step of a road, and what the player gets there.
struct StepRewardData {
  int Target = 0;
  std::vector<RewardData> Rewards;  // never empty when the server has sent it; one may be nothing
  std::string ToString() const;
};

// A chest of an event. What its type means, the event says.
struct ChestRewardData {
  int ChestType = 0;
  std::vector<RewardData> Rewards;  // as above
};
}  // namespace game
