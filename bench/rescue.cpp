// Rescue levels of each layout: how long one core works for a step of physics with all that belongs to it. While things
// are taken out and the pile closes, the mean should stay below 3 ms; at rest, with physics still on, below 1. When it
// has stopped, a frame costs as little as that of a match level at rest, and asks for no memory. Opening the scene
// should take less than the 1450 ms that its loading screen is seen.
#include <benchmark/benchmark.h>
#include <time.h>

#include "engine/Engine.h"
#include "engine/physics2d/Physics2D.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/scopes/ScopeManager.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "modes/rescue/pile/RescueGameplayAreaService.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescuePlayer.h"
#include "player/InventoryService.h"
#include "social/account/ConsentUtils.h"
#include "startup/scenes/SceneManager.h"

static long Allocations = 0;
extern "C" void* __libc_malloc(size_t size);
// Here pass all libraries, too.
extern "C" void* malloc(size_t size) {
  ++Allocations;
  return __libc_malloc(size);
}

namespace {
constexpr double FrameTime = 0.02;  // one step of physics

// Of this thread alone, so that a busy machine disturbs little.
double WorkTime() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1000 + double(time.tv_nsec) * 1e-6;
}

struct Measure {
  double Total = 0, Slowest = 0;
  int Count = 0;
  void Frame(engine::Engine& engine) {
    const double start = WorkTime();
    engine.Frame(FrameTime);
    const double took = WorkTime() - start;
    Total += took;
    Slowest = std::max(Slowest, took);
    ++Count;
  }
  double Mean() const { return Total / std::max(Count, 1); }
};

void ARescueLevel(benchmark::State& state, const char* name) {
  const auto data = std::filesystem::temp_directory_path() / "gearloom-bench-rescue";
  std::filesystem::remove_all(data);
  const game::ScopeManager scopes;
  engine::Engine engine({.Headless = true, .Data = data, .Content = {CONTENT_MADE, CONTENT_SOURCES}});
  game::ConsentUtils::OnConsentAccepted();
  game::KeyPrefsUtils::DidAcceptVppa.Set(true);
  engine::Scene::Instance().Open("Scenes/Startup");
  const auto runUntil = [&](auto&& condition) {
    while (!condition()) engine.Frame(FrameTime);
  };
  runUntil([] { return game::ScopeManager::Instance().IsScopeActive(game::ServiceScopeType::UserDataScope); });
  auto& scenes = game::SceneManager::Instance();
  runUntil([&] { return !scenes.SceneChangeInProgress(); });
  game::InventoryService::Instance().SetItemAmount(game::InventoryType::HasSeenRescueTutorialLevel, 1);

  const auto isPlaying = [] {
    const auto* level = game::RescueGameManager::Find();
    return level && level->State() == game::RescueGameState::Playing;
  };
  Measure opening, resting, playing, stopped;
  long allocatingFrames = 0;
  for (auto _ : state) {
    game::RescueLevelDataService::Instance().TryLoadRescueLevel(name);
    scenes.OpenRescueGameplayScene();
    while (!isPlaying()) opening.Frame(engine);
    state.counters["things"] = double(game::RescueGameplayAreaService::Instance().Items().size());
    for (int i = 0; i < 100; ++i) engine.Frame(FrameTime);
    for (int i = 0; i < 100; ++i) resting.Frame(engine);
    runUntil([] { return !engine::Physics2D::Instance().IsSimulating(); });
    for (int i = 0; i < 100; ++i) {
      const long before = Allocations;
      stopped.Frame(engine);
      allocatingFrames += Allocations != before;
    }
    game::RescuePlayer player;
    while (isPlaying()) {
      player.Step();
      playing.Frame(engine);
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
