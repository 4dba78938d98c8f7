#pragma once
#include "engine/device/Device.h"
#include "foundation/scopes/ScopeManager.h"
#include "tests/support/World.h"
#include "ui/dialogs/DialogService.h"

// How a test's game begins.
struct GameStart {
  int Level = 0;                 // of the player; 0 leaves what he has
  std::filesystem::path Data{};  // of an earlier game, to go on with it
  bool HasConsent = true;        // without it the game waits for the player to accept, and has no scene yet
  int Width = 540, Height = 960;
  std::map<std::string, std::string> Files{};  // found before the shipped ones
  std::vector<std::string> ExpectedErrors{};   // which it logs before the test can say so
  bool HasDownloads = false;                   // ships only what a game does that asks a content server
};

// The whole game without a window, in one line of a test. It starts as a player's, and its first scene is open when the
// constructor returns. A new player, who is at level 1, begins in a level; others begin at home.
//   HeadlessGame game({.Level = 12});
//   game.TapInDialog("Content/Close");
class HeadlessGame : private game::ScopeManager, public World {
 public:
  explicit HeadlessGame(GameStart start = {});

  // A finger comes down on the middle of the object's touch area, and leaves.
  void Tap(engine::SceneObject& object);
  void Tap(engine::Vec3 point);
  // The same for what stands there in the top dialog, once nothing on it moves any more.
  void TapInDialog(const std::string& path);
  static std::string TextInDialog(const std::string& path);
  // Null where the top dialog is another one, or there is none.
  template <class Dialog>
  static Dialog* TopDialog() {
    return dynamic_cast<Dialog*>(game::DialogService::Instance().CurrentDialog());
  }
  void PressBack();
  // Until the scene that is on its way is open.
  void RunUntilSceneIsOpen();

  // Since the last question: the names of the clips that were heard, the vibrations that were felt, the links that were
  // opened.
  std::vector<std::string> Sounds() { return std::exchange(_sounds, {}); }
  std::vector<engine::Device::Vibration> Pulses();
  std::vector<std::string> Links();

 private:
  std::vector<std::string> _sounds;
  size_t _knownPulses = 0, _knownLinks = 0;
  engine::Subscription _listening, _initialized;
};
