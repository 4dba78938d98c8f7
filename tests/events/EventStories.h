#pragma once
#include <functional>
#include <nlohmann/json.hpp>
#include <random>
#include <set>

#include "protocol/Messages.h"

namespace game {
using Json = nlohmann::ordered_json;

// The whole life of a live event as a player has it: what a sound server says to him, all that the event's dialogs let
// him do, and the prizes that he has seen as his. They pay in coins, each another amount.
struct EventStory {
  // What the server makes of a request: the status of its answer. `player` is all that it knows of him, empty before he
  // has joined, and goes into each answer.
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
  std::function<void(std::set<int>&, bool isServerSound)> AddPrizes;  // by number
  bool PaysAtOnce = false;                                            // without a word from the server
  bool CanLookBack = false;  // what it has paid is known also when the next event has taken its place
  std::function<std::string()> Rivals = [] { return ""; };  // who they are, and what they look like

  static int Coins(int prize) { return 5 << 3 * prize; }
  static const std::vector<EventStory>& All();
  friend void PrintTo(const EventStory& story, std::ostream* out) { *out << story.Name; }
};
}  // namespace game
