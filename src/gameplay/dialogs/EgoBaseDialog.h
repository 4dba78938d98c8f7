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

// The offer to go on in a level that would be lost. Who closes it is told what he loses, and only then gives up.
class EgoBaseDialog : public PayingDialog {
 public:
  EgoBaseDialog();
  ~EgoBaseDialog() override;
  void Initialize(Callback<> onSuccess, Callback<> onFailure);
  // The same as the close button.
  bool CloseByBackButton() override;

  // The animation of the offer has come to the moment at which its time grows.
  virtual void IncreaseTime() {}

 protected:
  void PlayShowAnimation() override { OnShowAnimationCompleted(); }
  bool HasPrice() const override { return _buyContainer->IsActive(); }

  virtual EgoType Type() const = 0;
  virtual void InitializeView() = 0;
  virtual int GetLightningBoosters() const = 0;
  virtual int GetExtraTime() const = 0;
  virtual bool TryPurchase() const = 0;
  // Time, or room in the tray; the boosters come by themselves.
  virtual void GrantReward() = 0;

  // In one line with the price, or above it where it is longer than that many characters.
  void SetBuyText(std::string_view term, int cost, size_t maxLength);
  // "+60s", with a smaller sign and unit, by their percentages.
  static std::string GetTimeText(int seconds, int signSize = 84, int unitSize = 60);
  // Runs on in a scope when the dialog has closed; ends by giving the level its music back.
  static Routine PlayBoughtSound(AudioTag sound, float soundDelay, float musicDelay);

 private:
  // Once for each kind, players at the beginning get it as a present, and a lesson points at it.
  bool IsFree() const;
  void OfferForFree();
  ShopTrigger GetShopTrigger() const;
  void BuyEgoOffer();
  void ShowOffers();
  // Who has bought something for money goes on, where it pays for that.
  void OnShopPurchase(const PurchaseResult& result);
  void TakeEgoOffer(int lightningBoosters);
  void Quit();

  Ref<ActionButton> _buyButton, _freeButton, _closeButton;
  Ref<SceneObject> _buyContainer, _freeContainer;
  Ref<SceneObject> _contentContainer;
  Ref<TextRenderer> _costText, _boosterCountText, _doubleLineText;
  Ref<SceneObject> _doubleLineObject;
  Ref<AutoScrollCenterAttractScrollableArea> _offers;  // below it, for who has too few coins
  Callback<> _onSuccess, _onFailure;
  Subscription _screenChanged;
  std::unique_ptr<WarningFlow> _egoWarningFlow;
  FIELDS(PayingDialog, _buyButton, _freeButton, _closeButton, _buyContainer, _freeContainer, _contentContainer,
         _costText, _boosterCountText, _doubleLineText, _doubleLineObject, _offers)
};

// Hears from the animation of an offer's time.
class EgoTimeIncreaseController : public Component {
 public:
  void Increase() { _egoDialog->IncreaseTime(); }

 private:
  Ref<EgoBaseDialog> _egoDialog;
  FIELDS(Component, _egoDialog)
};
}  // namespace game
