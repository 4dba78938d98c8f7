#pragma once
#include "shop/catalogue/ShopPackages.h"
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class TypesetterTemplate;

// Tells how a purchase has ended, or that an earlier one has arrived.
class PurchaseResultDialog final : public DialogBase {
 public:
  enum class State { Success, Canceled, Failed, Retry, NoConnection };
  static State StateOf(BillingResult result);
  static std::string GetProtoformPath(State state, ShopPackageType type);
  // `bonusCoins` came on top in the web store. `onClose` is called when the dialog has closed.
  static void Open(State state, ShopPackageType type, int bonusCoins, Callback<> onClose);

  void Initialize(State state, int bonusCoins, Callback<> onClose);

 protected:
  void OnCloseAnimationCompleted() override;

 private:
  Ref<TypesetterTemplate> _titleText, _infoText;
  Ref<ActionButton> _continueButton;
  std::vector<Ref<SceneObject>> _infoIcons;  // purchase done, nothing paid, still to come
  OptionalRef<SceneObject> _bonusBanner;
  OptionalRef<TypesetterTemplate> _bonusText;
  Callback<> _onClose;
  FIELDS(DialogBase, _titleText, _infoText, _continueButton, _infoIcons, _bonusBanner, _bonusText)
};
}  // namespace game
