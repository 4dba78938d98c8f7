#pragma once
#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <stdexcept>
#include <thread>
#include <vector>

// Calls `work` for every job, on all cores. Returns whether all calls succeeded. What a call throws is printed behind
// the name of its job.
template <class Job, class Work, class NameOf>
bool ForEach(std::vector<Job>& jobs, const Work& work, const NameOf& nameOf) {
  std::atomic<size_t> next = 0;
  std::atomic<bool> isFine = true;
  std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
  for (auto& worker : workers)
    worker = std::jthread([&] {
      for (size_t i; (i = next++) < jobs.size();) try {
          work(jobs[i]);
        } catch (const std::exception& error) {
          fmt::print(stderr, "{}: {}\n", nameOf(jobs[i]), error.what());
          isFine = false;
        }
    });
  workers.clear();
  return isFine;
}
