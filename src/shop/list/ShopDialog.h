#pragma once
#include "shop/catalogue/ShopSale.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class PoolableScrollContent;
class ScrollableArea;

// The shop: a market stall that fills the screen, with a shelf for each package. A player who came for something
// specific first sees a few packages that help him, and a drawer with all others.
class ShopDialog final : public DialogBase {
 public:
  void Initialize(ShopTrigger trigger, PurchaseCallback onCompleted);

 protected:
  void PlayShowAnimation() override { OnShowAnimationCompleted(); }
  void OnShowAnimationCompleted() override;

 private:
  void FitScreen();
  void HangAwning(float width);
  void LoadEntries();
  void OnPurchased(const PurchaseResult& result);

  Ref<SceneObject> _top, _background, _awning, _awningStrip;
  Ref<ActionButton> _closeButton;
  Ref<ScrollableArea> _area;
  Ref<PoolableScrollContent> _rows;
  ShopPlace _place;
  PurchaseCallback _onCompleted;
  Subscription _screenChanged;
  FIELDS(DialogBase, _top, _background, _awning, _awningStrip, _closeButton, _area, _rows)
};
}  // namespace game
