#include "events/spacetrip/board/SpaceTripBoardEffectController.h"

#include <AudioTags.h>

#include "engine/animation/Animator.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/scene/ComponentClass.h"
#include "system/AudioService.h"
#include "system/HapticFeedbackService.h"

namespace game {
COMPONENT(SpaceTripBoardEffectController);

// Begins anew after another dialog has covered the board.
void SpaceTripBoardEffectController::Enabled() {
  PlayInitialEffects();
  if (_isButtonGlowing) _buttonParticle->Play();
}
void SpaceTripBoardEffectController::PlayInitialEffects() {
  _reminder.Stop();
  _reminder = Start(RemindOfSlingshot());
}
Routine SpaceTripBoardEffectController::RemindOfSlingshot() {
  co_await Seconds(2);
  _animator->Play("SlingshotIdle");
}
void SpaceTripBoardEffectController::PlaySlingshotShootEffect() {
  _reminder.Stop();
  _animator->Play("SlingshotShoot");
}
void SpaceTripBoardEffectController::PlayAllBumpersHitEffect() {
  _animator->Play("MultiplierHighlight");
}

void SpaceTripBoardEffectController::PlayMultiplierEffect(int multiplier, bool isJackpot, Direction direction) {
  const bool isHigh = multiplier >= 4;
  _animator->Play(direction == Direction::Down
                      ? isJackpot ? "Multiplier_x10_Jackpot" : "Multiplier_x10"
                      : fmt::format("Multiplier_{}_x{}", direction == Direction::Left ? "Left" : "Right", multiplier));
  AudioService::Instance().Play(isHigh ? AudioTag::Ball_Fall_High_Multiplier : AudioTag::Ball_Fall_Low_Multiplier);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
}

void SpaceTripBoardEffectController::EnableButtonGlow(bool enable) {
  if (enable == std::exchange(_isButtonGlowing, enable)) return;
  if (!enable) return _buttonParticle->Stop();
  _buttonParticle->Play();
  AudioService::Instance().Play(AudioTag::Ball_Multiplier_x100);
  HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Selection);
}
}  // namespace game
