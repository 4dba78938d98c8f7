#pragma once
#include <string>

#include "foundation/scopes/Service.h"
#include "gameplay/timer/TimerAnimation.h"

namespace engine {
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;
class FadingAndFloatingText;
class RescueGameplayHourglassAnimation;

// The screen around the board of a rescue level: the time, the pause button, and a red rim while time runs out.
class RescueGameplayUIService final
    : public ComponentService<RescueGameplayUIService, ServiceScopeType::RescueGameplayScope> {
 public:
  void Initialize();
  // Call this for each new try at the level.
  void BeginSession();
  // Call this before the level is tried again.
  void ResetService();

  void ShowTime(const std::string& text);
  // Plays the warning once, or with `loop` until it is stopped.
  void PlayWarningSequence(bool loop);
  // Lets the running warning play to its end.
  void StopWarningSequence();
  // False if the level cannot be paused now.
  bool TryShowPauseDialog();
  void ShowFloatingMessage(const std::string& message);

 private:
  void FitScreen();

  Ref<SceneObject> _topPanel;
  Ref<TextRenderer> _timerText;
  Ref<RescueGameplayHourglassAnimation> _hourglassAnimation;
  std::vector<Ref<SpriteRenderer>> _warningSprites;
  std::vector<Ref<SpriteRenderer>> _alertBands;  // above, below, left, right
  Ref<ActionButton> _pauseButton;
  Ref<FadingAndFloatingText> _floatingText;
  TimerAnimation _timerWarning, _failAlert;
  Subscription _screenChanged;
  FIELDS(Component, _topPanel, _timerText, _hourglassAnimation, _warningSprites, _alertBands, _pauseButton,
         _floatingText)
};
}  // namespace game
