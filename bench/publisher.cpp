// How long a frame needs to add an event for the publisher, or to take out a batch of them, while 10,000 others wait
// for a connection. Both should take less than a millisecond.
#include <benchmark/benchmark.h>

#include "bench/Folder.h"
#include "engine/Engine.h"
#include "foundation/scopes/ScopeManager.h"
#include "publisher/EventStore.h"
#include "publisher/TrackEvents.h"

namespace {
using namespace game;

struct DayOffline {
  const Folder Files;
  const ScopeManager Scopes;
  engine::Engine Engine{{.Headless = true, .Data = Files.Path, .Content = {CONTENT_MADE, CONTENT_SOURCES}}};
  EventStore Store{Files.Path};

  DayOffline() {
    constexpr int waiting = 10'000;
    for (int i = 0; i < waiting; ++i) Tell();
    while (Store.Count() == 0) Engine.Frame(1.0 / 60);
  }
  void Tell() { Store.Add(TrackEvents::GameEconomy({"Win", "coin", 5, 10, 15})); }
};

void TellThePublisher(benchmark::State& state) {
  DayOffline day;
  for (auto _ : state) day.Tell();
}
BENCHMARK(TellThePublisher)->Unit(benchmark::kMicrosecond)->Iterations(2000);

void SendABatch(benchmark::State& state) {
  DayOffline day;
  for (auto _ : state) day.Store.Remove(day.Store.NextBatch(10, [](const TrackEvent&) { return true; }));
}
BENCHMARK(SendABatch)->Unit(benchmark::kMicrosecond)->Iterations(500);

// Only the time that the frame needs: a worker writes the list to the disk.
void KeepTheList(benchmark::State& state) {
  DayOffline day;
  for (auto _ : state) {
    state.PauseTiming();
    day.Tell();
    for (int frame = 0; frame < 30; ++frame) day.Engine.Frame(1.0 / 60);
    state.ResumeTiming();
    day.Store.Save();
  }
}
BENCHMARK(KeepTheList)->Unit(benchmark::kMicrosecond)->Iterations(20);
}  // namespace
BENCHMARK_MAIN();
