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
  // Calls `onBuy` if the player wants the pass. The dialog closes in any case.
  static RivetPassPurchaseDialog& Open(ShopTrigger trigger, bool isOverlay, Callback<> onBuy);

 private:
  Ref<TypesetterTemplate> _buyButtonInfoText, _goldenName;
  Ref<ActionButton> _buyButton, _closeButton;
  Ref<DialogTimer> _timer;
  Ref<SceneObject> _timeTag, _spaceTag;  // in a lost level, the player gets one of these as well
  FIELDS(DialogBase, _buyButtonInfoText, _goldenName, _buyButton, _closeButton, _timer, _timeTag, _spaceTag)
};
}  // namespace game
