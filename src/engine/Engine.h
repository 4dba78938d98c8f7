#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/Math.h"
#include "engine/core/Random.h"
#include "engine/core/Routines.h"
#include "engine/files/Resources.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"

namespace engine {
class WebClient;

struct EngineOptions {
  bool Headless = false;  // no window: time moves only with the frames, and touches come from scripts
  int Width = 540, Height = 960;
  std::filesystem::path Data{};                  // the player's files
  std::vector<std::filesystem::path> Content{};  // where files are found that are loaded by path; earlier ones win
  std::function<std::unique_ptr<WebClient>()> MakeWebClient = {};  // tests bring their own
};

// One running engine. Game code meets its parts by themselves: Scene, Clock, Routines, Resources...
class Engine : public Single<Engine> {
 public:
  explicit Engine(EngineOptions options);
  ~Engine();

  const EngineOptions& Options() const { return _options; }

  // One frame of that many seconds. The order of its phases stands in Engine.cpp.
  void Frame(double seconds);
  // Frame after frame in step with the screen, until somebody quits.
  void Run();
  void Quit() { _quits = true; }
  bool IsQuitting() const { return _quits; }

  // From any thread: runs on the main thread at the start of the next frame.
  void PostToMain(std::function<void()> call);

  // The window's word that the game goes to sleep or wakes; told at the start of the next frame.
  void NotifyPause(bool sleeps);
  // The device puts the game to sleep (true) or wakes it (false).
  Event<bool> Paused;
  // The last call before the process ends.
  Event<> Quitting;

 private:
  struct Parts;
  void RunPosted();
  void TellPause();

  const EngineOptions _options;
  std::unique_ptr<Parts> _parts;
  bool _quits = false;
};
}  // namespace engine
