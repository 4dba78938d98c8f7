#pragma once
#include "ui/interactables/ActionButton.h"

namespace game {
// Chooses how many balls are shot at once. Its colour says whether the player has so many, and whether that is the most
// he can afford.
class BallMultiplierButton final : public ActionButton {
 public:
  struct Look {
    int Multiplier;
    bool IsAvailable, IsMax;
  };
  void SetState(const Look& look);

 private:
  Ref<TypesetterTemplate> _multiplierText;
  Ref<SceneObject> _spriteDisabled, _spriteEnabled, _spriteEnabledMax;
  FIELDS(ActionButton, _multiplierText, _spriteDisabled, _spriteEnabled, _spriteEnabledMax)
};
}  // namespace game
