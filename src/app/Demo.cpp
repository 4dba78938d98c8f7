#include "app/Demo.h"

#include <fmt/format.h>

#include <cstdio>

#include "app/Options.h"
#include "engine/Engine.h"
#include "engine/drawing/Drawing.h"
#include "gameplay/demo/ScriptedPlayer.h"
#include "gameplay/session/GameManager.h"
#include "levels/data/LevelDataService.h"
#include "startup/InventoryService.h"
#include "startup/scenes/SceneManager.h"

using namespace engine;

namespace {
class Demo {
 public:
  Demo(Engine& engine, const Options& options) : _engine(engine), _options(options) {}
  bool Play();

 private:
  static constexpr double FrameTime = 1.0 / 60;
  static constexpr int FramesPerFilmPicture = 4;

  static game::GameState State() {
    const auto* manager = game::GameManager::Find();
    return manager ? manager->State() : game::GameState::Undefined;
  }
  void Frame();
  void Run(double seconds);
  void OpenLevel();
  void Save(const std::string& name) const;
  void Picture(const char* what) { Save(fmt::format("{:02}-{}", ++_saved, what)); }

  Engine& _engine;
  const Options& _options;
  int _saved = 0;
  int _frames = -1;  // since the level began; negative before
};

void Demo::Save(const std::string& name) const {
  if (_options.Pictures.empty()) return;
  const auto file = _options.Pictures / (name + ".png");
  if (Drawing::Instance().SavePicture(file)) std::printf("%s\n", file.c_str());
}

void Demo::Frame() {
  _engine.Frame(FrameTime);
  if (_frames < 0) return;
  const double time = _frames * FrameTime;
  if (time >= _options.FilmStart && time < _options.FilmEnd && _frames % FramesPerFilmPicture == 0)
    Save(fmt::format("film-{:06.2f}", time));
  ++_frames;
}
void Demo::Run(double seconds) {
  for (double time = 0; time < seconds; time += FrameTime) Frame();
}

void Demo::OpenLevel() {
  Scene::Instance().Open("Scenes/Startup");
  while (!game::ScopeManager::Instance().IsScopeActive(game::ServiceScopeType::UserDataScope)) Frame();
  Picture("start");
  // The loading screen is still going away when the heap begins to fall.
  const auto open = [this] {
    while (game::SceneManager::Instance().SceneChangeInProgress() && State() != game::GameState::Playing) Frame();
  };
  open();
  if (_options.Demo == game::InventoryService::Instance().CurrentLevel()) return;
  while (game::SceneManager::Instance().SceneChangeInProgress()) Frame();
  game::InventoryService::Instance().SetCurrentLevel(_options.Demo);
  game::LevelDataService::Instance().LoadCurrentLevel();
  game::SceneManager::Instance().OpenGameplayScene();
  while (State() == game::GameState::Playing) Frame();  // the level before it
  open();
}

bool Demo::Play() {
  OpenLevel();
  _frames = 0;
  Run(0.4);
  Picture("throw");
  Run(2.5);
  Picture("begin");

  game::ScriptedPlayer player;
  double time = 0, nextPicture = 5;
  for (; State() == game::GameState::Playing && time < 600; time += FrameTime) {
    player.Step();
    Frame();
    if (time < nextPicture) continue;
    Picture("play");
    nextPicture *= 2;
  }
  const bool isWon = State() == game::GameState::Won;
  std::printf("level %d: %s after %.1f s\n", _options.Demo, isWon ? "won" : "not won", _frames * FrameTime);
  for (const double pause : {2, 3, 3}) {
    Run(pause);
    Picture("end");
  }
  return isWon;
}
}  // namespace

bool PlayDemo(Engine& engine, const Options& options) {
  return Demo(engine, options).Play();
}
