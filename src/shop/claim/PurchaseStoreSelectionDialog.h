#pragma once
#include "ui/dialogs/DialogBase.h"

namespace game {
class ActionButton;
class TypesetterTemplate;

enum class StoreType { None, Native, Web };

// Lets the player choose between the phone's store and the web store: two equal cards on a sheet that slides in from
// below. The web store may add bonus coins.
class PurchaseStoreSelectionDialog final : public DialogBase {
 public:
  struct Choice {
    std::string Title, PriceText;
    int BonusCoins = 0;         // of the web store
    int RegularBonusCoins = 0;  // without the extra for a first purchase
    bool IsFirstPurchase = false;
  };
  // `onChosen` is called exactly once, with None if the player has closed the dialog.
  static void Open(const Choice& choice, Callback<StoreType> onChosen);
  void Initialize(const Choice& choice, Callback<StoreType> onChosen);
  void Destroyed() override;

 protected:
  void PlayShowAnimation() override;
  void PlayCloseAnimation() override;
  void OnCloseAnimationCompleted() override;

 private:
  void Select(StoreType store);
  void Answer();
  void ShowTooltip();
  // Where the sheet stands, and where it comes from.
  float ShownHeight() const;
  float HiddenHeight() const;

  Ref<TypesetterTemplate> _titleText, _purchasePriceText, _bonusText, _regularBonusText;
  Ref<ActionButton> _webOptionButton, _storeOptionButton, _purchaseButton, _infoButton;
  Ref<SceneObject> _webSelectedMark, _storeSelectedMark, _bonus, _regularBonus;
  StoreType _selected = StoreType::Web, _confirmed = StoreType::None;
  Callback<StoreType> _onChosen;
  FIELDS(DialogBase, _titleText, _purchasePriceText, _bonusText, _regularBonusText, _webOptionButton,
         _storeOptionButton, _purchaseButton, _infoButton, _webSelectedMark, _storeSelectedMark, _bonus, _regularBonus)
};
}  // namespace game
