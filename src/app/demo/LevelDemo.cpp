#include "app/demo/LevelDemo.h"

#include <fmt/format.h>

#include <cstdio>

#include "abtest/AbTestService.h"
#include "app/Options.h"
#include "gameplay/demo/ScriptedPlayer.h"
#include "gameplay/session/GameManager.h"
#include "levels/data/FileService.h"
#include "levels/data/ItemTagService.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/LevelDataUtils.h"
#include "levels/data/LevelPair.h"
#include "levels/packs/PackJourneyService.h"
#include "levels/pictures/ScreenshotBatch.h"
#include "modes/rescue/feature/RescueLevelDataService.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescuePlayer.h"
#include "player/InventoryService.h"
#include "startup/scenes/SceneManager.h"

using namespace engine;

static game::GameState State() {
  const auto* manager = game::GameManager::Find();
  return manager ? manager->State() : game::GameState::Undefined;
}

// Does not wait for the end of the scene change: the loading screen is still going away when the heap begins to fall.
void LevelDemo::WaitForLevel() {
  while (game::SceneManager::Instance().SceneChangeInProgress() && State() != game::GameState::Playing) Frame();
}

void LevelDemo::OpenFirstLevel() {
  OpenGame();
  Picture("level-start");
  // With a game server, the player first comes home, and hears which tests he takes part in.
  constexpr double longestAnswer = 10;
  for (double time = 0; _options.Live && !game::AbTestService::Instance().HasConsumedAbTests() && time < longestAnswer;
       time += FrameTime)
    Frame();
  WaitForLevel();
  const bool isPlaying = State() == game::GameState::Playing;  // a player who is not new comes home first
  if (isPlaying && _options.Demo == game::InventoryService::Instance().CurrentLevel()) return;
  OpenLevel(_options.Demo);
}

void LevelDemo::OpenLevel(int level) {
  FinishSceneChange();
  auto& inventory = game::InventoryService::Instance();
  inventory.SetCurrentLevel(level);
  // A player who has really come this far has seen the last pack of things. Otherwise the level shows other things.
  const auto& journey = game::PackJourneyService::Instance();
  if (journey.IsNextPackLowerLevel()) {
    const auto& last = *journey.GetAllItemPacks().back();
    inventory.SetItemAmount(game::InventoryType::LastSeenPackId, last.PackIndex);
    inventory.SetItemAmount(game::InventoryType::LastPackSeenLevel, last.UnlockLevel);
  }
  if (level >= SuperBallLevel) JoinSuperBall(10, level == SuperBallLevel);
  // The level is loaded before its scene opens, as on the home screen, because the panels take its colours.
  if (!game::LevelDataService::Instance().LoadCurrentLevel()) std::printf("level %d: cannot be loaded\n", level);
  OpenLoadedLevel();
}

void LevelDemo::OpenLoadedLevel() {
  game::SceneManager::Instance().OpenGameplayScene();
  while (State() == game::GameState::Playing) Frame();  // the level before it
  WaitForLevel();
}

void LevelDemo::PlayOn(const std::function<void()>& step, const std::function<bool()>& isPlaying, const char* picture,
                       double nextPicture, double seldomer) {
  for (double time = 0; isPlaying() && time < 600; time += FrameTime) {
    step();
    Frame();
    if (time < nextPicture) continue;
    Picture(picture);
    nextPicture *= seldomer;
  }
}

bool LevelDemo::Play() {
  OpenFirstLevel();
  _frames = 0;
  Run(0.4);
  Picture("level-throw");
  Run(2.5);
  Picture("level-begin");

  game::ScriptedPlayer player;
  PlayOn([&] { player.Step(); }, [] { return State() == game::GameState::Playing; }, "level-play", 5, 2);
  const bool isWon = State() == game::GameState::Won;
  std::printf("level %d: %s after %.1f s\n", _options.Demo, isWon ? "won" : "not won", _frames * FrameTime);
  for (const double pause : {2, 3, 3}) {
    Run(pause);
    Picture("level-end");
  }
  return isWon;
}

bool LevelDemo::PlayRescue() {
  OpenGame();
  FinishSceneChange();
  if (game::InventoryService::Instance().CurrentLevel() < 3) game::InventoryService::Instance().SetCurrentLevel(3);
  if (!game::RescueLevelDataService::Instance().TryLoadRescueLevel(_options.Rescue)) {
    std::printf("no rescue level %s; content/Levels/Rescue.csv lists them\n", _options.Rescue.c_str());
    return false;
  }
  game::SceneManager::Instance().OpenRescueGameplayScene();
  const auto state = [] {
    const auto* level = game::RescueGameManager::Find();
    return level ? level->State() : game::RescueGameState::Undefined;
  };
  while (state() == game::RescueGameState::Undefined && game::SceneManager::Instance().SceneChangeInProgress()) Frame();
  if (!_options.Headless) return true;
  _frames = 0;
  Run(0.3);
  Picture("rescue-begin");
  Run(2);
  Picture("rescue-begin");
  game::RescuePlayer player;
  PlayOn([&] { player.Step(); }, [&] { return state() == game::RescueGameState::Playing; }, "rescue-play", 4, 1.6);
  const bool isWon = state() == game::RescueGameState::Winning;
  std::printf("%s: %s after %.1f s\n", _options.Rescue.c_str(), isWon ? "won" : "not won", _frames * FrameTime);
  Film("rescue-end", 6, 0.4);
  return isWon;
}

bool LevelDemo::VisitLevels() {
  OpenGame();
  bool areAllOpen = true;
  for (int level = _options.FirstLevel; level <= _options.LastLevel; ++level) {
    OpenLevel(level);
    const bool isOpen = State() == game::GameState::Playing;
    areAllOpen &= isOpen;
    if (!isOpen) std::printf("level %d: cannot be played\n", level);
    Run(3);  // until the heap has come to rest
    Save(fmt::format("level-{:04}", level));
  }
  return areAllOpen;
}

bool LevelDemo::VisitLevelFiles() {
  constexpr int seed = 1;
  const game::DSBatchConfig config{_options.LevelFiles, _options.Pictures};
  if (const std::string error = config.FindError(); !error.empty()) {
    std::fprintf(stderr, "%s\n", error.c_str());
    return false;
  }
  OpenGame();
  game::DSScreenshotProxy batch(config, config.FindLevels());
  for (; batch.HasMoreLevels(); batch.MoveToNext()) {
    const auto file = *batch.GetCurrentLevelFile();
    const std::string name = file.stem();
    const auto level = game::FileService::LoadLevelData(file);
    const auto sizes = level ? game::LevelDataService::CreateDummyLevelBaseData(*level) : game::LevelBaseData();
    std::string fault = level ? game::LevelDataUtils::FindFault(sizes, *level) : "it is no level";
    std::optional<game::LevelPair> resolved;
    if (fault.empty()) {
      game::LevelDataService::Instance().OnSeedChanged(seed);
      resolved = game::ItemTagService::Instance().ResolveItemTags(sizes, *level);
      if (!resolved) fault = "a group finds too few things";
    }
    if (resolved) {
      FinishSceneChange();
      game::LevelDataService::Instance().LoadSaveData(*resolved, level->no(), seed);
      OpenLoadedLevel();
    }
    if (!fault.empty() || State() != game::GameState::Playing) {
      batch.AddEntry(game::DSScreenshotEntry::Failed(file, name, fault.empty() ? "it cannot be played" : fault));
      continue;
    }
    Run(3);  // until the heap has come to rest
    Save(name);
    batch.AddEntry(game::DSScreenshotEntry::Success(file, _options.Pictures / (name + ".png"), level->name()));
  }
  return batch.SaveManifest() && batch.Manifest.FailureCount == 0;
}
