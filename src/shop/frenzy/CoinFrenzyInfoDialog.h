#pragma once
#include "shop/catalogue/ShopSale.h"
#include "shop/frenzy/CoinFrenzyService.h"
#include "ui/dialogs/DialogBase.h"

namespace engine {
class SpriteRenderer;
}

namespace game {
class ActionButton;
class CoinFrenzyMissionEntry;
class DialogTimer;
class PriceLoadingView;
class TypesetterTemplate;
class VerticalDefaultScrollContent;
class VerticalScrollableArea;

// The coin machine: its steps with the coins of each, and a lock on all of them until the player buys it. Stars that he
// has collected since he was last here fill it before his eyes. When its time is over, it pays all that is reached.
class CoinFrenzyInfoDialog final : public DialogBase {
 public:
  struct Opening {
    ShopPlace Place;
    PurchaseCallback OnCompleted = {};  // hears how a purchase ends that begins here
    bool IsFirst = false;               // all steps roll by once
    bool IsUnlocking = false;           // it was bought a moment ago
  };
  // Null if no coin frenzy is open.
  static CoinFrenzyInfoDialog* Open(const Opening& opening);

  void Close(bool animate = true) override;
  bool CloseByBackButton() override;
  void Destroyed() override;

 protected:
  void OnShowAnimationCompleted() override;

 private:
  void Initialize(const Opening& opening);
  void AddSteps();
  void ShowOffer();
  void LockInput(bool isLocked);
  Routine ShowNews();
  void FillSteps();
  Routine RollBy();
  Routine Unlock();
  bool IsInSight(const CoinFrenzyMissionEntry& step) const;
  void Collect(const std::vector<RewardData>& claimed);

  Ref<TypesetterTemplate> _infoText, _totalText, _statusText, _badgeText, _extraText, _priceText;
  Ref<ActionButton> _closeButton, _purchaseButton;
  Ref<PriceLoadingView> _priceLoading;
  Ref<DialogTimer> _timer;
  Ref<SceneObject> _badge, _extra, _lastChance;
  Ref<SpriteRenderer> _extraPicture;
  Ref<VerticalScrollableArea> _area;
  Ref<VerticalDefaultScrollContent> _rows;

  Opening _opening;
  std::shared_ptr<const CoinFrenzyPackage> _package;
  std::vector<Ref<CoinFrenzyMissionEntry>> _steps;
  int _seenProgress = 0, _progress = 0;  // when the dialog was last open, and now
  std::vector<RewardData> _claimed;      // at home; celebrated when the dialog has closed
  Sequence _filling;
  Subscription _pricesChanged;
  FIELDS(DialogBase, _infoText, _totalText, _statusText, _badgeText, _extraText, _priceText, _closeButton,
         _purchaseButton, _priceLoading, _timer, _badge, _extra, _lastChance, _extraPicture, _area, _rows)
};
}  // namespace game
