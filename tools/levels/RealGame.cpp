/*
 * Brings up the game's own engine without a window and plays levels in it, one after another. The
 * constructor waits until startup is through, Open puts a level in place and waits until it is
 * being played, and Play then steps frames while a scripted finger taps what a Mind chooses. Sight
 * counts board and tray in the form that the heap simulation uses too, so the same Mind can decide
 * in both. The waits here step frames themselves, with the same fixed frame time.
 */
#include "RealGame.h"

#include <stdlib.h>

#include <algorithm>

#include "engine/Engine.h"
#include "events/crownrush/CrownRushEventService.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/scopes/ScopeManager.h"
#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/demo/ScriptedPlayer.h"
#include "gameplay/goals/GoalService.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/timer/GameTimerService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/data/ItemTags.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/RandomService.h"
#include "player/InventoryService.h"
#include "social/account/ConsentUtils.h"
#include "startup/scenes/SceneManager.h"

namespace game {
namespace {
constexpr double FrameTime = 1.0 / 30;

std::filesystem::path NewFolder() {
  // mkdtemp puts its own characters in place of the six X in this very string, which is why the
  // string is returned afterwards. Each call makes a new folder, so games that run side by side do
  // not share one.
  std::string folder = std::filesystem::temp_directory_path() / "gearloom-XXXXXX";
  if (!mkdtemp(folder.data())) throw std::runtime_error("no folder can be made at " + folder);
  return folder;
}

// The things that a player sees on the board, counted by kind.
struct Sight {
  Sight();
  std::vector<Heap::Kind> Kinds;
  std::vector<BaseItem*> First;  // of each kind, one that can be tapped
};
Sight::Sight() {
  const auto& tray = MatchService::Instance();
  Vec2 ignored;
  std::vector<int> types;
  for (MatchItem* item : GameplayBoardService::Instance().GetAllMatchItems(GoalFilter::All, 1)) {
    if (item->ItemState() != ItemState::Static || !ScriptedPlayer::IsInSight(*item, ignored)) continue;
    const int type = item->ItemType();
    // The place in types is also the place in Kinds and First. A type not seen before gets the
    // index one past the end, so all three must grow together: after types 7 and 9, a thing of
    // type 4 becomes kind 2.
    const size_t kind = size_t(std::ranges::find(types, type) - types.begin());
    if (kind == types.size()) {
      types.push_back(type);
      // The remainder leaves out whole matches. With matches of three, four collected things count
      // as one.
      const int inTray = int(tray.GetCollectedMatchItemsWithSpecificType(type).size()) % MatchService::MatchSize;
      // Room is the same for every kind here, so it never decides between two of them in Mind.
      Kinds.push_back({.Room = 1, .Goal = GoalService::Instance().GetGoalCount(type), .InTray = inTray});
      First.push_back(item);
    }
    ++Kinds[kind].Reachable;
  }
}
}  // namespace

RealGame::RealGame() : _data(NewFolder()), _scopes(std::make_unique<ScopeManager>()) {
  _engine = std::make_unique<engine::Engine>(
      engine::EngineOptions{.Headless = true, .Data = _data, .Content = {CONTENT_MADE, CONTENT_SOURCES}});
  ConsentUtils::OnConsentAccepted();
  KeyPrefsUtils::DidAcceptVppa.Set(true);
  Scene::Instance().Open("Scenes/Startup");
  RunUntil([this] {
    return _scopes->IsScopeActive(ServiceScopeType::UserDataScope) && !SceneManager::Instance().SceneChangeInProgress();
  });
}
RealGame::~RealGame() {
  // The engine must be gone before its folder is removed. The error code keeps a failed removal
  // from throwing out of the destructor.
  _engine.reset();
  std::error_code ignored;
  std::filesystem::remove_all(_data, ignored);
}

void RealGame::RunUntil(const std::function<bool()>& condition) {
  constexpr double longest = 60;
  // The limit is in game time, so it allows about 1800 frames, however long they take to compute.
  for (double time = 0; !condition(); time += FrameTime) {
    if (time > longest) throw std::runtime_error("the game does not go on");
    _engine->Frame(FrameTime);
  }
}

void RealGame::Open(const LevelPair& level, const ItemTags& tags, double duration, int layout) {
  // The level is not the one that the player has reached, so it has no lessons and no free boosters.
  constexpr int nobodysLevel = 0, beginner = 4, advanced = 60;
  InventoryService::Instance().SetCurrentLevel(level.Base.no() < 15 ? beginner : advanced);
  CrownRushEventService::Instance().ForceSetStage(0);  // nor boosters for levels won in a row
  auto& levels = LevelDataService::Instance();
  levels.OnSeedChanged(layout);
  auto resolved = tags.ResolveItemTags(level.Base, level.Variant, LevelGenerationRandomService::Instance().Generator());
  if (!resolved) throw std::runtime_error(level.Variant.name() + " has a group without items");
  // Fractions of a second are cut off, so 90.7 becomes 90.
  resolved->Variant.set_duration(int(duration));
  levels.OnLevelDataLoaded(nobodysLevel, std::move(*resolved));
  SceneManager::Instance().OpenGameplayScene();
  const auto isPlaying = [] { return GameManager::Find() && GameManager::Instance().IsPlaying(); };
  RunUntil([&] { return !isPlaying(); });  // until the level before has ended
  RunUntil(isPlaying);
}

Attempt RealGame::Play(const LevelPair& level, const ItemTags& tags, double duration, const Player& player, int layout,
                       int seed) {
  Open(level, tags, duration, layout);
  for (double time = 0; time < FirstLook; time += FrameTime) _engine->Frame(FrameTime);
  Mind mind(player, seed);
  int taps = 0;
  ScriptedPlayer finger(float(player.Tap), [&]() -> BaseItem* {
    // The sight is taken anew for each tap, since things have moved or gone since the last one. A
    // null result is not counted as a tap.
    const Sight sight;
    const int kind = mind.Choose(sight.Kinds, MatchService::Instance().GetEmptySpaceCount());
    if (kind < 0) return nullptr;
    ++taps;
    return sight.First[size_t(kind)];
  });
  const auto& game = GameManager::Instance();
  while (game.State() == GameState::Playing) {
    finger.Step();
    _engine->Frame(FrameTime);
  }
  // Whatever ends the play other than a win or the offer of more space counts as time running out.
  const auto end = game.State() == GameState::Won          ? Attempt::End::Won
                   : game.State() == GameState::SpaceOffer ? Attempt::End::TrayFull
                                                           : Attempt::End::TimeUp;
  return {end, GameTimerService::Instance().GetElapsedTime(), taps};
}
}  // namespace game
