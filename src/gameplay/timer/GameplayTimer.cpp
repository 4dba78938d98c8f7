/*
 * Shows the values it is given and keeps no time of its own. The ordinary and the frozen display
 * have separate texts, bars and masks; EnableFreezeTimer decides which bar is visible, while
 * either setter writes to its own display whichever one is showing. The snowflake and the
 * hourglass are swapped separately.
 */
#include "gameplay/timer/GameplayTimer.h"

#include "engine/scene/ComponentClass.h"
#include "engine/text/TextRenderer.h"
#include "gameplay/timer/GameplayHourglass.h"
#include "ui/FadingAndFloatingText.h"

namespace game {
COMPONENT(GameplayTimer);

static constexpr float BarLength = 1.95f;  // from the cog, which covers the rest

void GameplayTimer::Initialize() {
  _gamePlayHourglassAnimation->Initialize();
  EnableFreezeTimer(false);
  ShowSnowflakeIcon(false);
  _timerAnimation.Initialize({_warningSpriteLeft, _warningSpriteRight});
}

void GameplayTimer::EnableFreezeTimer(bool enable) {
  _freezeBar->SetActive(enable);
  _timerBar->SetActive(!enable);
}
void GameplayTimer::ShowSnowflakeIcon(bool show) {
  _snowflakeSprite->SetActive(show);
  _gamePlayHourglassAnimation->Object().SetActive(!show);
}

void GameplayTimer::SetDefaultTimer(const std::string& text, float ratio) {
  _timerText->SetText(text);
  // The mask slides along the bar: half the time puts it at 0.975 of 1.95.
  _timerBarFillMask->SetLocalPosition({ratio * BarLength, 0, 0});
  const Colour colour = Lerp(_timerBarGradient, ratio);
  _timerBarFill->SetColour(colour);
  _timerBarFillColor->SetColour(colour);
}
void GameplayTimer::ShowAddedTime(int seconds) {
  _addedTime->SetText(fmt::format("+{}", seconds));
  _addedTime->DoAnimation(0.75f, 0.2f, 0.6f, true);
}
void GameplayTimer::SetFreezeTimer(const std::string& text, float ratio) {
  _freezeTimerBarFillMask->SetLocalPosition({ratio * BarLength, 0, 0});
  _freezeTimerText->SetText(text);
}
}  // namespace game
