#pragma once
#include <cstdint>
#include <set>
#include <string>
#include <vector>

// What the publisher's track service has heard. Like the real one, it recognises a repeated batch by its id alone.
struct TrackedEvents {
  struct Event {
    std::string Name, Data;
    int64_t Time, Player;  // the time in milliseconds since 1970
  };
  std::vector<Event> All;
  std::set<std::string> Batches;
  int Repeats = 0;  // batches that came once more

  // Prints all events for developers, with time and player.
  void Print() const;
};
