#pragma once
#include <cstdint>
#include <set>
#include <string>
#include <vector>

// What the publisher's track service has heard. It knows a batch by its id alone, as the real one.
struct TrackedEvents {
  struct Event {
    std::string Name, Data;
    int64_t Time, Player;  // milliseconds since 1970
  };
  std::vector<Event> All;
  std::set<std::string> Batches;
  int Repeats = 0;  // batches that came once more

  // With time, player and name, for developers.
  void Print() const;
};
