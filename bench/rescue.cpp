// Rescue levels of each layout: how long one core works for a step of physics with all that belongs to it. While things
// are taken out and the pile closes, the mean should stay below 3 ms; at rest, with physics still on, below 1. When
// physics has stopped, a frame costs as little as that of a match level at rest, and asks for no memory. Opening the
// scene should take less than the 1450 ms that its loading screen is seen.
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "bench/NewGame.h"
#include "engine/physics2d/Physics2D.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescuePlayer.h"
#include "player/InventoryService.h"

namespace {
constexpr double FrameTime = 0.02;  // one step of physics

struct Measure {
  double Total = 0, Slowest = 0;
  int Count = 0;
  void Frame(engine::Engine& engine) {
    const double start = WorkTime();
    engine.Frame(FrameTime);
    const double took = (WorkTime() - start) * 1000;
    Total += took;
    Slowest = std::max(Slowest, took);
    ++Count;
  }
  double Mean() const { return Total / std::max(Count, 1); }
};

void ARescueLevel(benchmark::State& state, const char* name) {
  NewGame game(FrameTime);
  game::InventoryService::Instance().SetItemAmount(game::InventoryType::HasSeenRescueTutorialLevel, 1);

  const auto isPlaying = [] {
    const auto* level = game::RescueGameManager::Find();
    return level && level->State() == game::RescueGameState::Playing;
  };
  Measure opening, resting, playing, stopped;
  long allocatingFrames = 0;
  for (auto _ : state) {
    game::RescueLevelDataService::Instance().TryLoadRescueLevel(name);
    game::SceneManager::Instance().OpenRescueGameplayScene();
    while (!isPlaying()) opening.Frame(game.Engine);
    state.counters["things"] = double(game::RescueGameplayAreaService::Instance().Items().size());
    for (int i = 0; i < 100; ++i) game.Engine.Frame(FrameTime);
    for (int i = 0; i < 100; ++i) resting.Frame(game.Engine);
    game.RunUntil([] { return !engine::Physics2D::Instance().IsSimulating(); });
    for (int i = 0; i < 100; ++i) {
      const long before = Allocations;
      stopped.Frame(game.Engine);
      allocatingFrames += Allocations != before;
    }
    game::RescuePlayer player;
    while (isPlaying()) {
      player.Step();
      playing.Frame(game.Engine);
    }
  }
  state.counters["opening_ms"] = opening.Total / double(state.iterations());
  state.counters["resting_ms"] = resting.Mean();
  state.counters["playing_ms"] = playing.Mean();
  state.counters["slowest_ms"] = playing.Slowest;
  state.counters["stopped_ms"] = stopped.Mean();
  state.counters["allocating_frames_%"] = 100.0 * double(allocatingFrames) / stopped.Count;
}
#define LEVEL(name) \
  BENCHMARK_CAPTURE(ARescueLevel, name, "RescueLevel_000" #name)->Iterations(1)->Unit(benchmark::kSecond)
LEVEL(3);
LEVEL(4);
LEVEL(5);
LEVEL(6);
}  // namespace
BENCHMARK_MAIN();
