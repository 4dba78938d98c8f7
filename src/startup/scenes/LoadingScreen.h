#pragma once
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "foundation/containers/LockCounter.h"
#include "foundation/tasks/Task.h"

namespace engine {
struct Sprite;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class SplashScreenInputService;
enum class LoadingArtworkType { Splash, SceneChange };

// Hides the start and every change of scenes behind a picture, and swallows touches meanwhile.
class LoadingScreen : public Component {
 public:
  LoadingScreen();
  ~LoadingScreen() override;
  void Initialize();

  // With a text key the screen shows the splash picture and that text, and without one the picture for scene changes.
  Routine Show(bool fadeIn, std::string textKey);
  // With the support button, the player can ask for help when it takes long.
  Routine Show(bool fadeIn, LoadingArtworkType artwork, std::string textKey, bool withSupportButton);
  Routine Hide(bool fadeOut);
  // True from the start of Show to the end of the next Hide.
  bool IsLoadingViewTaskRunning() const { return _isShown; }

  // Called when no scene can be opened. The loading screen stays and shows a button that restarts the game.
  void OfferRestart();

  void Destroyed() override { _supportButtonTask.Destroy(); }

 private:
  void FitScreen();
  void SetVisible(bool visible);
  void HearTouches();
  Routine EnableSupportButton();

  Ref<TextRenderer> _loadingText;
  Ref<SpriteRenderer> _backgroundRenderer;
  Ref<SceneObject> _gears;  // they turn in front of the usual picture of scene changes
  Ref<SceneObject> _touchBlockArea, _supportButtonContainer, _restartButtonContainer;
  Ref<ActionButton> _supportButton, _restartButton;
  std::shared_ptr<Sprite> _artworkSprite;
  bool _isShown = false;
  LockHold _backButtonHold;  // the back button does nothing behind the loading screen
  Task _supportButtonTask;
  std::unique_ptr<SplashScreenInputService> _inputService;
  Subscription _cameraSizeChanged;
  FIELDS(Component, _loadingText, _backgroundRenderer, _gears, _touchBlockArea, _supportButtonContainer, _supportButton,
         _restartButtonContainer, _restartButton)
};
}  // namespace game
