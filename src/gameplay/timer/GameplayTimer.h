#pragma once
#include <string>
#include <vector>

#include "gameplay/timer/TimerAnimation.h"

namespace engine {
class TextRenderer;
}

namespace game {
class FadingAndFloatingText;
class GamePlayHourglassAnimation;

// The time in the top panel: an hourglass, a bar that runs empty, and a bar of its own while the time is frozen.
class GameplayTimer : public Component {
 public:
  void Initialize();

  void SetDefaultTimer(const std::string& text, float ratio);
  void SetFreezeTimer(const std::string& text, float ratio);
  void EnableFreezeTimer(bool enable);
  // In the hourglass's place.
  void ShowSnowflakeIcon(bool show);

  // Blinks red, once or until it is stopped.
  void PlayTimeWarningSequence(bool loop) { _timerAnimation.StartTimerAnimation(loop); }
  void StopTimeWarningSequence() { _timerAnimation.StopTimerAnimation(); }

  // Writes "+10" under the bar, and lets it rise.
  void ShowAddedTime(int seconds);

 private:
  Ref<TextRenderer> _timerText, _freezeTimerText;
  Ref<SpriteRenderer> _timerBarFill, _timerBarFillColor;
  Ref<SceneObject> _timerBar, _freezeBar, _snowflakeSprite;
  std::vector<Colour> _timerBarGradient{Colour()};  // from no time to all of it
  Ref<SceneObject> _timerBarFillMask, _freezeTimerBarFillMask;
  Ref<GamePlayHourglassAnimation> _gamePlayHourglassAnimation;
  Ref<SpriteRenderer> _warningSpriteLeft, _warningSpriteRight;
  Ref<FadingAndFloatingText> _addedTime;
  TimerAnimation _timerAnimation;
  FIELDS(Component, _timerText, _freezeTimerText, _timerBarFill, _timerBarFillColor, _timerBar, _freezeBar,
         _snowflakeSprite, _timerBarGradient, _timerBarFillMask, _freezeTimerBarFillMask, _gamePlayHourglassAnimation,
         _warningSpriteLeft, _warningSpriteRight, _addedTime)
};
}  // namespace game
