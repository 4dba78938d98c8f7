// A level with 300 things. While they fall: how long one core works for a frame, with all that is prepared for drawing
// it; the mean should stay below 10 ms and the slowest below 16.7, a frame's time. Once they lie: in how many frames of
// a hundred anything asks for memory; only a second that passes on the timer should.
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "bench/NewGame.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/View.h"
#include "engine/physics/Physics.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/session/GameManager.h"
#include "levels/data/ItemTypeService.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/LevelPair.h"

namespace {
constexpr int Types = 50, CountOfType = 6, Goals = 6;
constexpr double FrameTime = 1.0 / 60;

game::LevelPair FullLevel() {
  game::LevelPair level;
  level.Variant.set_name("bench");
  level.Variant.set_duration(300);
  const auto& items = game::ItemTypeService::Instance();
  for (int id = 3, made = 0; made < Types; ++id) {
    if (!items.GetItemData(id)) continue;
    const bool isGoal = made++ < Goals;
    (isGoal ? level.Base.mutable_goalmaxsizes() : level.Base.mutable_boardmaxsizes())->Add(CountOfType);
    auto& entry = isGoal ? *level.Variant.add_goals() : *level.Variant.add_board();
    entry.set_itemtype(id);
    entry.set_count(CountOfType);
  }
  return level;
}

void FallingHeap(benchmark::State& state) {
  NewGame game(FrameTime);
  auto& scenes = game::SceneManager::Instance();
  engine::View view;
  double total = 0, slowest = 0, resting = 0;
  int frames = 0, restingFrames = 0, framesWithAllocations = 0;
  for (auto _ : state) {
    game::LevelDataService::Instance().LoadSaveData(FullLevel(), 200, 1);
    scenes.OpenGameplayScene();
    game.RunUntil([] { return game::GameManager::Find() && !game::GameManager::Instance().IsPlaying(); });
    game.RunUntil([] { return game::GameManager::Instance().IsPlaying(); });
    for (int i = 0; i < 5 * 60; ++i, ++frames) {
      const double start = WorkTime();
      game.Engine.Frame(FrameTime);
      view.Collect(*engine::Camera::Main());
      const double took = WorkTime() - start;
      total += took;
      slowest = std::max(slowest, took);
    }
    game.RunUntil([] { return !engine::Physics::Instance().IsSimulating(); });
    for (int i = 0; i < 90; ++i) game.Engine.Frame(FrameTime);  // a hint is shown meanwhile
    for (int i = 0; i < 2 * 60; ++i, ++restingFrames) {
      const long before = Allocations;
      const double start = WorkTime();
      game.Engine.Frame(FrameTime);
      view.Collect(*engine::Camera::Main());
      resting += WorkTime() - start;
      framesWithAllocations += Allocations != before;
    }
  }
  state.counters["things"] = game::GameplayBoardService::Instance().GetMatchItemCount();
  state.counters["mean_ms"] = total / frames * 1000;
  state.counters["slowest_ms"] = slowest * 1000;
  state.counters["resting_mean_ms"] = resting / restingFrames * 1000;
  state.counters["allocating_frames_%"] = 100.0 * framesWithAllocations / restingFrames;
}
BENCHMARK(FallingHeap)->Iterations(3)->Unit(benchmark::kSecond);
}  // namespace
BENCHMARK_MAIN();
