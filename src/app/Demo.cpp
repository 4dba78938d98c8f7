#include "app/Demo.h"

#include <fmt/format.h>

#include <cstdio>

#include "engine/Engine.h"
#include "engine/drawing/Drawing.h"
#include "gameplay/demo/ScriptedPlayer.h"
#include "gameplay/session/GameManager.h"
#include "levels/data/LevelDataService.h"
#include "startup/InventoryService.h"
#include "startup/scenes/SceneManager.h"

using namespace engine;

bool PlayDemo(Engine& engine, int level, const std::filesystem::path& pictures) {
  constexpr double frame = 1.0 / 60;
  int saved = 0;
  const auto picture = [&](const char* what) {
    if (pictures.empty()) return;
    const auto file = pictures / fmt::format("{:02}-{}.png", ++saved, what);
    if (Drawing::Instance().SavePicture(file)) std::printf("%s\n", file.c_str());
  };
  const auto run = [&](double seconds) {
    for (double time = 0; time < seconds; time += frame) engine.Frame(frame);
  };
  const auto state = [] {
    const auto* manager = game::GameManager::Find();
    return manager ? manager->State() : game::GameState::Undefined;
  };

  Scene::Instance().Open("Scenes/Startup");
  while (!game::ScopeManager::Instance().IsScopeActive(game::ServiceScopeType::UserDataScope)) engine.Frame(frame);
  picture("start");
  const auto* scenes = &game::SceneManager::Instance();
  while (scenes->SceneChangeInProgress()) engine.Frame(frame);
  if (level != game::InventoryService::Instance().CurrentLevel()) {
    game::InventoryService::Instance().SetCurrentLevel(level);
    game::LevelDataService::Instance().LoadCurrentLevel();
    game::SceneManager::Instance().OpenGameplayScene();
    while (scenes->SceneChangeInProgress()) engine.Frame(frame);
  }
  run(0.4);
  picture("throw");
  run(2.5);
  picture("begin");

  game::ScriptedPlayer player;
  double time = 0, nextPicture = 5;
  for (; state() == game::GameState::Playing && time < 600; time += frame) {
    player.Step();
    engine.Frame(frame);
    if (time < nextPicture) continue;
    picture("play");
    nextPicture *= 2;
  }
  const bool isWon = state() == game::GameState::Won;
  std::printf("level %d: %s after %.0f s\n", level, isWon ? "won" : "not won", time);
  run(2);
  picture("end");
  run(3);
  picture("end");
  run(3);
  picture("end");
  return isWon;
}
