#pragma once
#include <map>

#include "gameplay/board/GameplayBoardService.h"
#include "gameplay/demo/ScriptedPlayer.h"
#include "gameplay/items/ItemModel.h"
#include "gameplay/items/MatchItem.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/session/GameplaySceneStateService.h"
#include "gameplay/tray/MatchService.h"
#include "levels/data/LevelDataService.h"
#include "levels/data/LevelPair.h"
#include "player/InventoryService.h"
#include "startup/scenes/SceneManager.h"
#include "tests/support/HeadlessGame.h"

namespace game {
// A game whose player has just begun a level, and touches what he can see.
class LevelGame : public HeadlessGame {
 public:
  // Things of a test's own level: letters stand for types of things, a number for how many of each.
  struct Board {
    std::map<char, int> Goals, Others;
  };

  explicit LevelGame(GameStart start) : HeadlessGame(std::move(start)) { Play(); }
  explicit LevelGame(int level) : LevelGame(GameStart{.Level = level}) {}
  LevelGame(int level, const Board& board) : LevelGame(GameStart{.Level = level}, board) {}
  LevelGame(GameStart start, const Board& board) : HeadlessGame(std::move(start)) {
    Load(board);
    Play();
  }
  // Makes this board the player's next level.
  static void Load(const Board& board) {
    LevelPair made;
    made.Variant.set_name("of a test");
    made.Variant.set_duration(300);
    for (const auto& [letter, count] : board.Goals)
      Add(*made.Variant.add_goals(), *made.Base.mutable_goalmaxsizes(), letter, count);
    for (const auto& [letter, count] : board.Others)
      Add(*made.Variant.add_board(), *made.Base.mutable_boardmaxsizes(), letter, count);
    LevelDataService::Instance().LoadSaveData(made, InventoryService::Instance().CurrentLevel(), 1);
  }

  static int TypeOf(char letter) { return letter - 'a' + 3; }
  static MatchItem* FindInSight(char letter) {
    Vec2 ignored;
    for (MatchItem* item : GameplayBoardService::Instance().GetAllItemsOfType(TypeOf(letter)))
      if (ScriptedPlayer::IsInSight(*item, ignored)) return item;
    return nullptr;
  }
  // Taps one thing for each letter, as fast as a finger can.
  void TapAll(std::string_view letters) {
    for (const char letter : letters) {
      const MatchItem* item = FindInSight(letter);
      ASSERT_TRUE(item) << letter << " cannot be seen";
      Tap(item->Object().Position());
      Run(0.15);
    }
  }
  static std::string Tray() {
    std::string letters;
    for (const MatchItem* item : MatchService::Instance().GetMatchItems(GoalFilter::All))
      letters += char(item->ItemType() - 3 + 'a');
    return letters;
  }

  // The locks that something in the level still holds. None once the level rests, except for Pause below a dialog.
  static std::vector<std::string> HeldLocks() {
    using State = GameplaySceneStateService;
    static constexpr std::pair<const char*, LockCounter State::*> locks[] = {
        {"Pause", &State::Pause},
        {"GoalComplete", &State::GoalComplete},
        {"ItemRepositioning", &State::ItemRepositioning},
        {"MagnetAnimationLock", &State::MagnetAnimationLock},
        {"MagnetBoosterLock", &State::MagnetBoosterLock},
        {"UndoBoosterLock", &State::UndoBoosterLock},
        {"ShuffleBoosterLock", &State::ShuffleBoosterLock},
        {"FreezeBoosterLock", &State::FreezeBoosterLock},
        {"EgoSpaceLock", &State::EgoSpaceLock},
        {"TimeEgoPreventionLock", &State::TimeEgoPreventionLock},
        {"LightningBoosterAnimationLock", &State::LightningBoosterAnimationLock},
        {"LightningBoosterItemLock", &State::LightningBoosterItemLock},
        {"LightningBoosterRocketLock", &State::LightningBoosterRocketLock},
        {"SuperBallAnimationLock", &State::SuperBallAnimationLock},
        {"SuperBallLightningLock", &State::SuperBallLightningLock},
        {"ThrowingSuperBallToBoard", &State::ThrowingSuperBallToBoard},
        {"GameTutorialActive", &State::GameTutorialActive},
    };
    std::vector<std::string> held;
    for (const auto& [name, lock] : locks)
      if ((State::Instance().*lock).IsLocked()) held.push_back(name);
    return held;
  }
  // Things that have left the room between the board's walls, but for those that are just thrown in.
  static std::vector<std::string> Escaped() {
    std::vector<std::string> escaped;
    for (const BaseItem* item : GameplayBoardService::Instance().GetAllItems()) {
      const Vec3 at = item->Object().Position();
      if (item->Model().Object().Layer() == LayerNumber("Ignore Raycast")) continue;
      if (std::abs(at.x) > 4.6f || std::abs(at.z) > 5.3f || at.y < -0.3f || at.y > 55)
        escaped.push_back(fmt::format("{} at {:.2f} {:.2f} {:.2f}", item->ItemType(), at.x, at.y, at.z));
    }
    return escaped;
  }

 private:
  template <class Entry, class Sizes>
  static void Add(Entry& entry, Sizes& sizes, char letter, int count) {
    entry.set_itemtype(TypeOf(letter));
    entry.set_count(count);
    sizes.Add(count);
  }
  void Play() {
    if (!GameManager::Find()) {
      SceneManager::Instance().OpenGameplayScene();
      RunUntilSceneIsOpen();
    }
    Run(2);
  }
};
}  // namespace game
