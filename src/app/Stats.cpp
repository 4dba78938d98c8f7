/*
 * Adds up the time and the allocations between two calls of Begin for the phase that the first of
 * them named. A null phase ends the frame: EndFrame sums the phases into the whole frame, adds the
 * frame to the totals and prints the table when it is due. Print then starts the counting anew.
 */
#include "app/Stats.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <string_view>

// Allocations of the main thread alone. Sanitizers have a malloc of their own, so nothing is counted with them.
static thread_local long Allocations = 0;
#if !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)
extern "C" void* __libc_malloc(size_t size);
// Takes the place of the C library's malloc. The memory still comes from glibc by its inner name,
// since a call of malloc here would lead back to this function.
extern "C" void* malloc(size_t size) {
  ++Allocations;
  return __libc_malloc(size);
}
#endif

namespace {
constexpr auto TimeBetweenTables = std::chrono::seconds(5);

double MegabytesNow() {
  // statm counts in pages, and its second number is the resident ones.
  long all = 0, resident = 0;
  if (std::FILE* file = std::fopen("/proc/self/statm", "r")) {
    if (std::fscanf(file, "%ld %ld", &all, &resident) != 2) resident = 0;
    std::fclose(file);
  }
  return double(resident) * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}
double MostMegabytes() {
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  return double(usage.ru_maxrss) / 1024;
}
}  // namespace

// A frame may enter the same phase several times, such as that of the routines.
void Stats::Begin(const char* phase) {
  if (_current) {
    Cost& cost = _phases[_current].Frame;
    cost.Seconds += std::chrono::duration<double>(Clock::now() - _since).count();
    cost.Allocations += Allocations - _allocationsBefore;
  }
  _current = 0;
  if (phase) {
    const auto found = std::ranges::find(_phases, std::string_view(phase), &Phase::Name);
    // For a new name this is the size of the list, and so the index at which emplace_back puts the
    // phase. Only the pointer to the name is kept, so the name must live as long as the phases.
    _current = size_t(found - _phases.begin());
    if (found == _phases.end()) _phases.emplace_back(phase);
  } else {
    EndFrame();
  }
  // Read last, so that the bookkeeping above is charged to no phase.
  _since = Clock::now();
  _allocationsBefore = Allocations;
}

void Stats::EndFrame() {
  ++_frames;
  Phase& whole = _phases.front();
  for (Phase& phase : _phases) {
    whole.Frame.Seconds += &phase == &whole ? 0 : phase.Frame.Seconds;
    whole.Frame.Allocations += &phase == &whole ? 0 : phase.Frame.Allocations;
  }
  for (Phase& phase : _phases) {
    phase.Total.Seconds += phase.Frame.Seconds;
    phase.Total.Allocations += phase.Frame.Allocations;
    phase.Slowest = std::max(phase.Slowest, phase.Frame.Seconds);
    phase.Frame = {};
  }
  if (_isWatched && Clock::now() - _lastTable >= TimeBetweenTables) Print();
}

void Stats::Print() {
  if (_frames == 0) return;
  std::printf("\n%6d frames   mean ms  slowest ms  allocations\n", _frames);
  const auto print = [this](const Phase& phase) {
    std::printf("%-14s %8.3f %11.3f %12.1f\n", phase.Name, phase.Total.Seconds / _frames * 1000, phase.Slowest * 1000,
                double(phase.Total.Allocations) / _frames);
  };
  std::for_each(_phases.begin() + 1, _phases.end(), print);
  print(_phases.front());
  const double memory = MegabytesNow();
  std::printf("memory: %.0f MB, at most %.0f MB\n", memory, std::max(memory, MostMegabytes()));
  std::fflush(stdout);
  for (Phase& phase : _phases) phase = {phase.Name};
  _frames = 0;
  _lastTable = Clock::now();
}
