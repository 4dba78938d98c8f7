#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class TypesetterTemplate;

// Tells the player that the premium pass is his. What it brings is shown at home.
class RivetPassPurchaseCompletedDialog final : public DialogBase {
 public:
  // `bonusCoins` came on top in the web store.
  static void Open(int bonusCoins);

 private:
  Ref<ActionButton> _continueButton, _closeButton;
  Ref<SceneObject> _bonusBanner, _continueButtonContainer, _infoContainer;
  Ref<TypesetterTemplate> _bonusText;
  FIELDS(DialogBase, _continueButton, _closeButton, _bonusBanner, _continueButtonContainer, _infoContainer, _bonusText)
};
}  // namespace game
