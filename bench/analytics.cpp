// How long a feature needs to send an analytics event with the data of the device and the level. It should take less
// than 20 microseconds, since a worker hands the event to the library.
#include <benchmark/benchmark.h>

#include "analytics/GameAnalytics.h"
#include "bench/Folder.h"
#include "engine/Engine.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/scopes/ScopeManager.h"
#include "social/account/ConsentUtils.h"
#include "startup/scenes/SceneManager.h"

namespace {
using namespace game;

void TellAnEvent(benchmark::State& state) {
  const Folder folder;
  const ScopeManager scopes;
  engine::Engine engine({.Headless = true, .Data = folder.Path, .Content = {CONTENT_MADE, CONTENT_SOURCES}});
  ConsentUtils::OnConsentAccepted();
  KeyPrefsUtils::DidAcceptVppa.Set(true);
  engine::Scene::Instance().Open("Scenes/Startup");
  for (int frame = 0; frame < 600; ++frame) engine.Frame(1.0 / 60);
  int step = 0;
  for (auto _ : state)
    GameAnalytics::Send(
        {.Name = "KeyChallengeClaim", .Text1 = 7, .Text2 = ++step, .Data = JsonBaseWithLevelInfoData()});
}
BENCHMARK(TellAnEvent)->Unit(benchmark::kMicrosecond)->Iterations(20000);
}  // namespace
BENCHMARK_MAIN();
