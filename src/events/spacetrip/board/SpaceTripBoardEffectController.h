#pragma once
#include "engine/scene/Component.h"
#include "foundation/Namespace.h"
#include "foundation/helpers/Direction.h"

namespace engine {
class Animator;
class ParticleSystem;
}  // namespace engine

namespace game {
// The lights of the board: while it waits for a shot, at a jackpot, and where the ball falls.
class SpaceTripBoardEffectController final : public Component {
 public:
  // Waits for the next shot, and soon reminds the player of the slingshot.
  void PlayInitialEffects();
  void PlaySlingshotShootEffect();
  void PlayAllBumpersHitEffect();
  void PlayMultiplierEffect(int multiplier, bool isJackpot, Direction direction);
  // Lets the multiplier button glow while the highest multiplier is chosen and the player has enough balls for it.
  void EnableButtonGlow(bool enable);
  void Enabled() override;

 private:
  Routine RemindOfSlingshot();

  Ref<Animator> _animator;
  Ref<ParticleSystem> _buttonParticle;
  RoutineHandle _reminder;
  bool _isButtonGlowing = false;
  FIELDS(Component, _animator, _buttonParticle)
};
}  // namespace game
