/*
 * Ties the hourglass to the rescue level: it stops and restarts with the manager's pause events,
 * and takes its fill time from the share of time left.
 */
#include "modes/rescue/play/RescueGameplayHourglassAnimation.h"

#include "engine/scene/ComponentClass.h"
#include "gameplay/timer/GameplayHourglass.h"
#include "modes/rescue/play/RescueGameManager.h"
#include "modes/rescue/play/RescueGameTimerService.h"

namespace game {
COMPONENT(RescueGameplayHourglassAnimation);

void RescueGameplayHourglassAnimation::Initialize() {
  HourGlassAnimation::Initialize();
  _pauseStateUpdated = RescueGameManager::Instance().OnPauseStateUpdated.Subscribe(
      {this, [this](bool isPaused) { OnGameTimerStopped(isPaused); }});
}
float RescueGameplayHourglassAnimation::GetFillTime() const {
  // Without a timer the ratio counts as 1, as at the start of a level.
  const auto* timer = RescueGameTimerService::Find();
  return GamePlayHourglassAnimation::FillTimeOfLevel(timer ? timer->GetRemainingTimeRatio() : 1);
}
}  // namespace game
