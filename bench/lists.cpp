// A frame in which a finger drags a list of a thousand rows, beside one in which the list rests; with all that is
// prepared for drawing. "allocations" counts those of one frame; "quiet" is the part of the frames without any: only a
// text that is longer than any before it in its view asks for memory.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/View.h"
#include "foundation/scopes/ScopeManager.h"
#include "ui/scroll/VerticalScrollableArea.h"

static long allocations = 0;
void* operator new(size_t size) {
  ++allocations;
  return std::malloc(size);
}
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
  std::free(memory);
}

namespace {
using namespace game;

// `speed` is that of the finger, in units for each frame: with 0.3 it crosses the screen in a second.
void ShowList(benchmark::State& state, float speed) {
  Log::SetConsole(false);
  engine::Engine engine({.Headless = true,
                         .Data = std::filesystem::temp_directory_path() / "gearloom-bench-lists",
                         .Content = {CONTENT_MADE, CONTENT_SOURCES}});
  ScopeManager scopes;
  scopes.CreateScope(ServiceScopeType::ApplicationScope);
  auto& camera = SceneObject::Create("Camera").Add<Camera>();
  camera.Object().SetLocalPosition({0, 0, -100});
  camera.SetSize(9.75f);
  View view;

  SceneObject& page = Instantiate("Kit/Lists");
  engine.Frame(1.0 / 60);
  auto* list = page.Find("List")->Get<VerticalScrollableArea>();
  float finger = 0;
  const auto frame = [&] {
    if (speed * (list->IsElasticOnTop() ? 1 : list->IsElasticOnBottom() ? -1 : 0) > 0) speed = -speed;  // turns round
    if (speed != 0) list->Scroll({0, finger += speed});
    engine.Frame(1.0 / 60);
    view.Collect(camera);
  };
  list->OnTouchStarted({0, 0});
  for (int i = 0; i < 300; ++i) frame();
  const long before = allocations;
  int quiet = 0;
  for (auto _ : state) {
    const long last = allocations;
    frame();
    quiet += allocations == last;
  }
  state.counters["quiet"] = benchmark::Counter(quiet, benchmark::Counter::kAvgIterations);
  state.counters["allocations"] = benchmark::Counter(double(allocations - before), benchmark::Counter::kAvgIterations);
}
void ListAtRest(benchmark::State& state) {
  ShowList(state, 0);
}
void ListUnderFinger(benchmark::State& state) {
  ShowList(state, 0.3f);
}
BENCHMARK(ListAtRest)->Unit(benchmark::kMicrosecond);
BENCHMARK(ListUnderFinger)->Unit(benchmark::kMicrosecond);
}  // namespace
BENCHMARK_MAIN();
