#pragma once
#include "engine/desk/DeskDevice.h"
#include "foundation/scopes/ScopeManager.h"
#include "tests/support/World.h"
#include "ui/dialogs/DialogService.h"

// How a test's game begins.
struct GameStart {
  int Level = 0;                 // of the player; 0 keeps the one he has
  std::filesystem::path Data{};  // of an earlier game, to go on with it
  bool HasConsent = true;        // without it the game waits for the player to accept, and has no scene yet
  int Width = 540, Height = 960;
  std::map<std::string, std::string> Files{};  // found before the shipped ones
  std::vector<std::string> ExpectedErrors{};   // which it logs before the test can say so
  bool HasDownloads = false;                   // ships only the content of a game that downloads the rest
};

// The whole game without a window, in one line of a test. It starts as on a phone, and its first scene is open when the
// constructor returns. A new player, who is at level 1, begins in a level; others begin at home.
//   HeadlessGame game({.Level = 12});
//   game.TapInDialog("Content/Close");
class HeadlessGame : private game::ScopeManager, public World {
 public:
  explicit HeadlessGame(GameStart start = {});

  // A finger comes down on the middle of the object's touch area, and leaves.
  void Tap(engine::SceneObject& object);
  void Tap(engine::Vec3 point);
  // Taps the object at this path in the top dialog, after the time that its opening animation takes.
  void TapInDialog(const std::string& path);
  static std::string TextInDialog(const std::string& path);
  // Null if the top dialog is of another class, or none is open.
  template <class Dialog>
  static Dialog* TopDialog() {
    return dynamic_cast<Dialog*>(game::DialogService::Instance().CurrentDialog());
  }
  void PressBack();
  // Runs until the scene change is over and the new scene is ready.
  void RunUntilSceneIsOpen();

  // Since the last call of the same function: the names of the clips played, the vibrations, and the links opened.
  std::vector<std::string> Sounds() { return std::exchange(_sounds, {}); }
  std::vector<engine::Device::Vibration> Pulses();
  std::vector<std::string> Links();

 private:
  std::vector<std::string> _sounds;
  size_t _knownPulses = 0, _knownLinks = 0;
  engine::Subscription _listening, _initialized;
};
