// How long a player waits who starts the game again: from nothing to the first picture, with all shaders compiled for
// it. It should take less than 0.35 s.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/Folder.h"
#include "engine/Engine.h"
#include "engine/drawing/Drawing.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/scopes/ScopeManager.h"
#include "social/account/ConsentUtils.h"

static void FirstPicture(benchmark::State& state) {
  const Folder folder;
  engine::Log::SetConsole(false);
  for (auto _ : state) {
    const auto begin = std::chrono::steady_clock::now();
    const game::ScopeManager scopes;
    engine::Engine engine({.Headless = true, .Data = folder.Path, .Content = {CONTENT_MADE, CONTENT_SOURCES}});
    game::ConsentUtils::OnConsentAccepted();
    game::KeyPrefsUtils::DidAcceptVppa.Set(true);
    engine::Scene::Instance().Open("Scenes/Startup");
    engine.Frame(1.0 / 60);
    // Players do not wait for the picture's file. Saving a second one takes as long, so that time is taken off.
    const auto save = [&folder] {
      const auto start = std::chrono::steady_clock::now();
      engine::Drawing::Instance().SavePicture(folder.Path / "first.png");
      return std::chrono::steady_clock::now() - start;
    };
    save();
    const auto second = save();
    std::chrono::duration<double> waited = std::chrono::steady_clock::now() - begin - 2 * second;
    state.SetIterationTime(waited.count());
  }
}
// Runs only once, because the graphics card would be prepared for later pictures.
BENCHMARK(FirstPicture)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
