#pragma once
#include "player/InventoryType.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
struct Sprite;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;

// Introduces a booster that can be used in levels from now on, and the three that the player has of it.
class BoosterUnlockedDialog final : public DialogBase {
 public:
  static void Open(InventoryType boosterType);
  void Initialize(InventoryType boosterType);
  // The boosters have yet to fly to the play button.
  bool CloseByBackButton() override { return false; }

 private:
  void Continue(InventoryType boosterType);

  Ref<TextRenderer> _boosterName, _boosterInfo, _boosterAmountText;
  Ref<SpriteRenderer> _boosterIcon;
  std::vector<std::shared_ptr<Sprite>> _boosterSprites;  // in the order of their types
  Ref<ActionButton> _continueButton;
  FIELDS(DialogBase, _boosterName, _boosterInfo, _boosterAmountText, _boosterIcon, _boosterSprites, _continueButton)
};
}  // namespace game
