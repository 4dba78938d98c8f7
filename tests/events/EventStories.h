#pragma once
#include <functional>
#include <nlohmann/json.hpp>
#include <random>
#include <set>

#include "protocol/Messages.h"

namespace game {
using Json = nlohmann::ordered_json;

// A live event, for tests in which a player goes through all of it: how a sound server answers, what the event's
// dialogs let the player do, and which prizes he has seen as his. Each prize pays a different number of coins.
struct EventStory {
  // Handles a request, and returns the status of the answer. `player` is the server's record of the player: empty
  // before he has joined, and a part of each answer.
  using Reply = std::function<int(Json& player, const Json& asked)>;
  struct Command {
    int Type;
    const char* Name;  // of its message, without "Message"
    Reply Answer;
  };

  const char* Name;
  int Type;
  std::string Data;
  std::vector<Command> Server;
  std::function<void(std::minstd_rand&)> Tap;
  std::function<void(std::set<int>&, bool isServerSound)> AddPrizes;  // adds the numbers of those that are his
  bool PaysAtOnce = false;                                            // without waiting for the server
  bool CanLookBack = false;  // what it has paid is known also when the next event has taken its place
  std::function<std::string()> Rivals = [] { return ""; };  // who they are, and what they look like

  static int Coins(int prize) { return 5 << 3 * prize; }
  static const std::vector<EventStory>& All();
  friend void PrintTo(const EventStory& story, std::ostream* out) { *out << story.Name; }
};
}  // namespace game
