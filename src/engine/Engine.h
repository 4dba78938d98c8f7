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
class Phone;
class WebClient;

struct EngineOptions {
  bool Headless = false;  // no window: time moves only with the frames, and touches come from code
  int Width = 540, Height = 960;
  std::filesystem::path Data{};  // the player's files; the game may delete all that is in this folder
  // Searched in this order for the files that are loaded by path.
  std::vector<std::filesystem::path> Content{};
  std::function<std::unique_ptr<Phone>()> MakePhone = {};          // without it, a desk plays the phone
  std::function<std::unique_ptr<WebClient>()> MakeWebClient = {};  // tests bring their own
};

// The running engine. Game code mostly calls its parts: Scene, Clock, Routines, Resources...
class Engine : public Single<Engine> {
 public:
  explicit Engine(EngineOptions options);
  ~Engine();

  const EngineOptions& Options() const { return _options; }

  // Runs one frame, which takes that many seconds of time. Engine.cpp shows the order of its phases.
  void Frame(double seconds);
  // Runs frames at the pace of the screen until Quit is called.
  void Run();
  void Quit() { _quits = true; }
  bool IsQuitting() const { return _quits; }

  // May be called from any thread. The function runs on the main thread at the start of the next frame.
  void PostToMain(std::function<void()> call);

  // Called when the device pauses (true) or resumes the game. `Paused` is raised at the start of the next frame.
  void NotifyPause(bool sleeps);
  // The game sleeps (true) or wakes (false): the device has paused it, or an ad lies over it.
  Event<bool> Paused;
  // The game ends. After this there are no more frames, and the objects of the scene are destroyed.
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
