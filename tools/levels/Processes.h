#pragma once
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>
#include <thread>
#include <vector>

// Makes a result, which is plain data, from each number below `count`. The work is shared between processes, as many as
// JOBS says or as there are cores. Each of them calls `makeWorker` once, and the worker for each of its numbers.
template <class Result, class MakeWorker>
std::vector<Result> InProcesses(int count, MakeWorker makeWorker) {
  struct Parcel {
    int Number;
    Result Content;
  };
  static_assert(std::is_trivially_copyable_v<Parcel> && sizeof(Parcel) <= _POSIX_PIPE_BUF);  // written in one piece
  const char* wanted = getenv("JOBS");
  const int processes = std::max(1, wanted ? std::atoi(wanted) : int(std::thread::hardware_concurrency()));
  int pipe[2];
  if (::pipe(pipe) != 0) throw std::runtime_error("no pipe can be made");
  for (int process = 0; process < processes; ++process) {
    if (fork() != 0) continue;
    {
      auto work = makeWorker();
      for (int i = process; i < count; i += processes) {
        const Parcel parcel{i, work(i)};
        if (write(pipe[1], &parcel, sizeof parcel) != sizeof parcel) std::_Exit(1);
      }
    }
    std::_Exit(0);
  }
  close(pipe[1]);
  std::vector<Result> results(static_cast<size_t>(count));
  int arrived = 0;
  for (Parcel parcel; read(pipe[0], &parcel, sizeof parcel) == sizeof parcel; ++arrived)
    results[size_t(parcel.Number)] = parcel.Content;
  close(pipe[0]);
  while (wait(nullptr) > 0) {
  }
  if (arrived != count) throw std::runtime_error("a process has ended before its work was done");
  return results;
}
