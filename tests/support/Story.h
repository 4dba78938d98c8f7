#pragma once
#include <string>
#include <utility>
#include <vector>

// What happens in a test, in order, so that it can be compared as one list.
inline std::vector<std::string> story;
inline void Say(std::string line) {
  story.push_back(std::move(line));
}
// All lines since the last call.
inline std::vector<std::string> Told() {
  return std::exchange(story, {});
}
