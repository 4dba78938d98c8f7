// What a player waits for who starts the game again: from nothing to the first picture, with all that the graphics card
// must learn for it. It should take less than 0.35 s.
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
    // Nobody waits for the file, which takes as long for a second picture.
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
// Once: later ones would know the card already.
BENCHMARK(FirstPicture)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
