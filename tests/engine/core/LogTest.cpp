#include "engine/core/Log.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

using namespace engine;

namespace {
// What a listener refers to may be gone after its end.
TEST(Log, CallsNoListenerAfterItsEnd) {
  std::atomic<bool> isCalled = false, ends = false, isOver = false;
  auto listening = Log::Listen([&](LogKind, std::string_view) {
    isCalled = true;
    while (!ends) std::this_thread::yield();
    for (int i = 0; i < 1000; ++i) std::this_thread::yield();
    isOver = true;
  });
  std::thread worker([] { Log::Info("somebody works"); });
  while (!isCalled) std::this_thread::yield();
  ends = true;
  listening.reset();
  EXPECT_TRUE(isOver);
  worker.join();
}
}  // namespace
