#pragma once
#include <condition_variable>
#include <functional>
#include <mutex>
#include <queue>
#include <thread>
#include <vector>

#include "engine/core/Routine.h"
#include "engine/core/Single.h"

namespace engine {
// A few threads for work that would hold up a frame: files, packing, checks. Work gets values, never scene objects, and
// hands back through Engine::PostToMain.
class Workers : public Single<Workers> {
 public:
  Workers();
  // Finishes all waiting work first.
  ~Workers();
  void Run(std::function<void()> work);
  void WaitUntilIdle();

 private:
  void Work();

  std::mutex _mutex;
  std::condition_variable _wake, _idle;
  std::queue<std::function<void()>> _waiting;
  int _busy = 0;
  bool _ends = false;
  std::vector<std::thread> _threads;
};

// For routines: goes on when a worker has done this. An error in it is logged.
Routine OnWorker(std::function<void()> work);
}  // namespace engine
