#pragma once
#include <memory>
#include <string>

#include "assets/audio/AudioTag.h"
#include "gameplay/offers/EgoService.h"
#include "ui/dialogs/PayingDialog.h"

namespace engine {
class TextRenderer;
}

namespace game {
class ActionButton;
class AutoScrollCenterAttractScrollableArea;
class WarningFlow;
enum class ShopTrigger;
struct PurchaseResult;

// The offer to go on in a level that would be lost. When the player closes it, it first shows what he will lose.
class EgoBaseDialog : public PayingDialog {
 public:
  EgoBaseDialog();
  ~EgoBaseDialog() override;
  void Initialize(Callback<> onSuccess, Callback<> onFailure);
  // The same as the close button.
  bool CloseByBackButton() override;
  void Update() override;

  // Called by the offer's animation when the time on it is to grow.
  virtual void IncreaseTime() {}

 protected:
  void PlayShowAnimation() override { OnShowAnimationCompleted(); }
  bool HasPrice() const override { return _buyContainer->IsActive(); }

  virtual EgoType Type() const = 0;
  virtual void InitializeView() = 0;
  virtual int GetLightningBoosters() const = 0;
  virtual int GetExtraTime() const = 0;
  virtual bool TryPurchase() const = 0;
  // Gives time or room in the tray. The base class adds the boosters.
  virtual void GrantReward() = 0;

  // Shows the text in one line with the price, or above it if it has more than `maxLength` characters.
  void SetBuyText(std::string_view term, int cost, size_t maxLength);
  // "+60s", with sign and unit at these percentages of the text's size.
  static std::string GetTimeText(int seconds, int signSize = 84, int unitSize = 60);
  // Has to run in a scope, because it goes on after the dialog has closed. At its end the level's music plays again.
  static Routine PlayBoughtSound(AudioTag sound, float soundDelay, float musicDelay);

 private:
  // New players get the first offer of each type for free, with a lesson that points at it.
  bool IsFree() const;
  void OfferForFree();
  ShopTrigger GetShopTrigger() const;
  void BuyEgoOffer();
  void ShowOffers();
  // After a purchase for money: the level goes on if the purchase included the offer or the coins now suffice.
  void OnShopPurchase(const PurchaseResult& result);
  void TakeEgoOffer(int lightningBoosters);
  void Quit();

  Ref<ActionButton> _buyButton, _freeButton, _closeButton;
  Ref<SceneObject> _buyContainer, _freeContainer;
  Ref<SceneObject> _contentContainer;
  Ref<TextRenderer> _costText, _boosterCountText, _doubleLineText;
  Ref<SceneObject> _doubleLineObject;
  Ref<AutoScrollCenterAttractScrollableArea> _offers;  // purchases that are shown below the offer
  Callback<> _onSuccess, _onFailure;
  Subscription _screenChanged, _passChanged;
  bool _isPassNew = false;  // the season pass has come while the offer was open, and pays for it
  std::unique_ptr<WarningFlow> _egoWarningFlow;
  FIELDS(PayingDialog, _buyButton, _freeButton, _closeButton, _buyContainer, _freeContainer, _contentContainer,
         _costText, _boosterCountText, _doubleLineText, _doubleLineObject, _offers)
};

// Lets the animation of an offer call IncreaseTime.
class EgoTimeIncreaseController : public Component {
 public:
  void Increase() { _egoDialog->IncreaseTime(); }

 private:
  Ref<EgoBaseDialog> _egoDialog;
  FIELDS(Component, _egoDialog)
};
}  // namespace game
