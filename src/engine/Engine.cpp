#include "engine/Engine.h"

#include <mutex>
#include <thread>

namespace engine {
// Made from top to bottom, and gone from bottom to top.
struct Engine::Parts {
  explicit Parts(const EngineOptions& options)
      : ClockPart(!options.Headless), RandomPart(options.Seed), ResourcesPart(options.Content) {}

  const std::thread::id MainThread = std::this_thread::get_id();
  std::mutex PostedMutex;
  std::vector<std::function<void()>> Posted;

  Clock ClockPart;
  Random RandomPart;
  Resources ResourcesPart;

  Routines RoutinesPart;

  // PENDING(engine/files): the thread pool and the web client

  // PENDING(engine/input): touches and keys

  // PENDING(engine/physics): the 3D world

  // PENDING(engine/tweens): tweens and sequences

  // PENDING(engine/animation): animators

  // PENDING(engine/audio): the audio device

  // PENDING(engine/drawing): screen, cameras and the window

  Scene ScenePart;
};

Engine::Engine(EngineOptions options) : _options(std::move(options)), _parts(std::make_unique<Parts>(_options)) {}
Engine::~Engine() {
  Quitting();
}

// Others rely on this order.
void Engine::Frame(double seconds) {
  Parts& parts = *_parts;
  parts.ClockPart.Advance(seconds);
  const auto endPhase = [&] { parts.RoutinesPart.Step(WaitPhase::Any); };

  // PENDING(engine/input): pause, resume and quit notices

  // Headless, work in the background first comes to its end, so that it always takes one frame.
  // PENDING(engine/files): wait for the pool and the web client when headless; deliver finished requests
  RunPosted();
  endPhase();

  // PENDING(engine/input): read touches and keys

  // PENDING(engine/physics): at most two steps of 0.02 s

  parts.ScenePart.StartNewcomers();
  parts.ScenePart.Update();
  parts.RoutinesPart.Step(WaitPhase::Routines);

  // PENDING(engine/tweens): step them
  endPhase();

  // PENDING(engine/animation): step the animators
  endPhase();

  parts.ScenePart.StartNewcomers();  // nothing is drawn before it has started
  parts.ScenePart.LateUpdate();

  // PENDING(engine/audio): step the audio clock

  // PENDING(engine/drawing): draw

  parts.RoutinesPart.Step(WaitPhase::EndOfFrame);
  parts.ScenePart.EndFrame();
}

void Engine::PostToMain(std::function<void()> call) {
  const std::lock_guard lock(_parts->PostedMutex);
  _parts->Posted.push_back(std::move(call));
}
void Engine::RunPosted() {
  std::vector<std::function<void()>> calls;
  {
    const std::lock_guard lock(_parts->PostedMutex);
    calls.swap(_parts->Posted);
  }
  for (const auto& call : calls) Guarded("call from a worker", call);
}
void Engine::AssertMainThread() const {
  Assert(std::this_thread::get_id() == _parts->MainThread, "only the main thread may do this");
}
}  // namespace engine
