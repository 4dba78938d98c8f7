// A frame of a full home screen - 5,000 objects at rest, 300 pictures in view, 500 tweens that run - beside a frame
// with nothing in it. Without the graphics card's part, but with all that is sorted and prepared for it.
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/View.h"
#include "engine/tweens/Tween.h"

namespace {
using namespace engine;

EngineOptions Options() {
  return {.Headless = true,
          .Data = std::filesystem::temp_directory_path() / "gearloom-bench-frame",
          .Content = {CONTENT_MADE, CONTENT_SOURCES}};
}

void Fill() {
  const auto star = Resources::Instance().Load<Sprite>("Kit/Star");
  for (int i = 0; i < 300; ++i) {
    SceneObject& row = SceneObject::Create("Row");
    row.SetLocalPosition({i % 15 * 0.6f - 4.2f, i / 15 * 0.9f - 9, 0});
    SceneObject& icon = SceneObject::Create("Icon", &row);
    icon.Add<SpriteRenderer>().SetSprite(star);
    for (int k = 0; k < 15; ++k) SceneObject::Create("Part", &icon);
  }
  for (int i = 0; i < 500; ++i) {
    SceneObject& child = Scene::Instance().Root().Child(size_t(i) % 300).Child(0).Child(size_t(i) / 300);
    Tween::MoveLocalTo(child, {1, 0, 0}, 1e6f);
  }
}

void EmptyFrame(benchmark::State& state) {
  Engine engine(Options());
  for (auto _ : state) engine.Frame(1.0 / 60);
}
void FullFrame(benchmark::State& state) {
  Engine engine(Options());
  Fill();
  for (auto _ : state) engine.Frame(1.0 / 60);
}
void FullFrameWithView(benchmark::State& state) {
  Engine engine(Options());
  Fill();
  const Camera& camera = SceneObject::Create("Camera").Add<Camera>();
  View view;
  for (auto _ : state) {
    engine.Frame(1.0 / 60);
    view.Collect(camera);
  }
}
BENCHMARK(EmptyFrame)->Unit(benchmark::kMicrosecond);
BENCHMARK(FullFrame)->Unit(benchmark::kMicrosecond);
BENCHMARK(FullFrameWithView)->Unit(benchmark::kMicrosecond);
}  // namespace
BENCHMARK_MAIN();
