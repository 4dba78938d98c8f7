#include "gameplay/timer/GameplayHourglass.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "gameplay/session/GameManager.h"
#include "gameplay/timer/GameTimerService.h"

namespace game {
COMPONENT(GamePlayHourglassAnimation);
COMPONENT(RescueGameplayHourglassAnimation);

namespace {
// `remaining` is the share of the level's time that is left.
float FillTimeOfLevel(float remaining) {
  return Lerp(1.5f, 20, remaining);
}
}  // namespace

void GamePlayHourglassAnimation::Initialize() {
  HourGlassAnimation::Initialize();
  _pauseStateUpdated = GameManager::Instance().OnPauseStateUpdated.Subscribe(
      {this, [this](bool isPaused) { OnGameTimerStopped(isPaused); }});
}
float GamePlayHourglassAnimation::GetFillTime() const {
  return FillTimeOfLevel(GameTimerService::Instance().GetRemainingTimeRatio());
}
float RescueGameplayHourglassAnimation::GetFillTime() const {
  // PENDING(modes/rescue): the remaining ratio of the rescue level's timer; it also stops with that level's pauses
  return FillTimeOfLevel(1);
}
}  // namespace game
