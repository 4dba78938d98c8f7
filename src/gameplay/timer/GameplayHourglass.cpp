/*
 * Ties the hourglass to the level: its fill time follows the share of time left in
 * GameTimerService, and GameManager's pause event is passed on to the base class.
 */
#include "gameplay/timer/GameplayHourglass.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/timer/GameTimerService.h"

namespace game {
COMPONENT(GamePlayHourglassAnimation);

// Full time gives 20, half of it 10.75 and none 1.5.
float GamePlayHourglassAnimation::FillTimeOfLevel(float remaining) {
  return Lerp(1.5f, 20, remaining);
}

void GamePlayHourglassAnimation::Initialize() {
  HourGlassAnimation::Initialize();
  _pauseStateUpdated = GameManager::Instance().OnPauseStateUpdated.Subscribe(
      {this, [this](bool isPaused) { OnGameTimerStopped(isPaused); }});
}
float GamePlayHourglassAnimation::GetFillTime() const {
  return FillTimeOfLevel(GameTimerService::Instance().GetRemainingTimeRatio());
}
}  // namespace game
