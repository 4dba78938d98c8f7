#include "engine/files/Workers.h"

#include <algorithm>
#include <atomic>

#include "engine/core/Log.h"
#include "engine/core/Routines.h"

namespace engine {
Workers::Workers() {
  const unsigned count = std::clamp(std::thread::hardware_concurrency(), 1u, 4u);
  for (unsigned i = 0; i < count; ++i) _threads.emplace_back([this] { Work(); });
}
Workers::~Workers() {
  {
    const std::lock_guard lock(_mutex);
    _ends = true;
  }
  _wake.notify_all();
  for (std::thread& thread : _threads) thread.join();
}

void Workers::Run(std::function<void()> work) {
  {
    const std::lock_guard lock(_mutex);
    _waiting.push(std::move(work));
  }
  _wake.notify_one();
}

void Workers::WaitUntilIdle() {
  std::unique_lock lock(_mutex);
  _idle.wait(lock, [this] { return _waiting.empty() && _busy == 0; });
}

void Workers::Work() {
  std::unique_lock lock(_mutex);
  while (true) {
    _wake.wait(lock, [this] { return _ends || !_waiting.empty(); });
    if (_waiting.empty()) return;
    auto work = std::move(_waiting.front());
    _waiting.pop();
    ++_busy;
    lock.unlock();
    Guarded("worker", work);
    work = nullptr;  // what it has captured is destroyed on this thread, too
    lock.lock();
    if (--_busy == 0 && _waiting.empty()) _idle.notify_all();
  }
}

Routine OnWorker(std::function<void()> work) {
  const auto isDone = std::make_shared<std::atomic<bool>>(false);
  Workers::Instance().Run([work = std::move(work), isDone] {
    Guarded("worker", work);
    *isDone = true;
  });
  co_await WhenOver([isDone] { return isDone->load(); });
}
}  // namespace engine
