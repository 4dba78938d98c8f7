#pragma once
#include <atomic>
#include <ctime>

// The server's time: that of the machine, unless a test lets days pass.
struct LiveClock {
  static std::time_t Now() { return std::time(nullptr) + Ahead; }
  static void Set(std::time_t now) { Ahead = now - std::time(nullptr); }

 private:
  inline static std::atomic<std::time_t> Ahead = 0;
};
