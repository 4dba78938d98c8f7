#pragma once
#include "player/InventoryType.h"
#include "ui/dialogs/PayingDialog.h"

namespace engine {
struct Sprite;
class SpriteRenderer;
class TextRenderer;
}  // namespace engine

namespace game {
class ActionButton;

// Sells three of one booster for coins.
class BuyBoosterDialog final : public PayingDialog {
 public:
  static void Open(InventoryType boosterType);
  void Initialize(InventoryType boosterType);

 private:
  void TryBuyBooster();
  void OnShopPurchase();

  Ref<ActionButton> _buyButton, _closeButton;
  Ref<TextRenderer> _titleText, _amountText, _costText;
  Ref<SpriteRenderer> _iconSpriteRenderer;
  std::vector<std::shared_ptr<Sprite>> _boosterSprites;  // in the order of their types
  InventoryType _boosterType{};
  FIELDS(PayingDialog, _buyButton, _closeButton, _titleText, _amountText, _costText, _iconSpriteRenderer,
         _boosterSprites)
};
}  // namespace game
