#pragma once
#include "ui/ShopService.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class DialogTimer;
class TypesetterTemplate;

// Shows what the premium pass brings, and what it costs.
class RivetPassPurchaseDialog final : public DialogBase {
 public:
  // Closes in any case, and calls `onBuy` first where the player wants it.
  static RivetPassPurchaseDialog& Open(ShopTrigger trigger, bool isOverlay, Callback<> onBuy);

 private:
  Ref<TypesetterTemplate> _buyButtonInfoText, _goldenName;
  Ref<ActionButton> _buyButton, _closeButton;
  Ref<DialogTimer> _timer;
  Ref<SceneObject> _timeTag, _spaceTag;  // who goes on in a lost level gets that as well
  FIELDS(DialogBase, _buyButtonInfoText, _goldenName, _buyButton, _closeButton, _timer, _timeTag, _spaceTag)
};
}  // namespace game
