/*
 * Shows a multiplier's text and switches on exactly one of three sprites: the disabled one
 * whenever the look is not available, whatever IsMax says, otherwise the max or the plain enabled
 * one.
 */
#include "events/spacetrip/board/BallMultiplierButton.h"

#include "engine/scene/ComponentClass.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"

namespace game {
COMPONENT(BallMultiplierButton);

void BallMultiplierButton::SetState(const Look& look) {
  _multiplierText->SetText(LocalizationUtils::GetLocalizedAmountText(look.Multiplier));
  _spriteDisabled->SetActive(!look.IsAvailable);
  _spriteEnabled->SetActive(look.IsAvailable && !look.IsMax);
  _spriteEnabledMax->SetActive(look.IsAvailable && look.IsMax);
}
}  // namespace game
