// What a player waits for who starts the game again: from nothing to the first picture, with all that the graphics card
// must learn for it. It should take less than a second.
#include <benchmark/benchmark.h>

#include "bench/Folder.h"
#include "engine/Engine.h"
#include "engine/drawing/Drawing.h"
#include "foundation/scopes/ScopeManager.h"
#include "social/account/ConsentUtils.h"

static void FirstPicture(benchmark::State& state) {
  const Folder folder;
  engine::Log::SetConsole(false);
  for (auto _ : state) {
    const game::ScopeManager scopes;
    engine::Engine engine({.Headless = true, .Data = folder.Path, .Content = {CONTENT_MADE, CONTENT_SOURCES}});
    game::ConsentUtils::OnConsentAccepted();
    engine::Scene::Instance().Open("Scenes/Startup");
    engine.Frame(1.0 / 60);
    engine::Drawing::Instance().SavePicture(folder.Path / "first.png");
  }
}
// Once: later ones would know the card already.
BENCHMARK(FirstPicture)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK_MAIN();
