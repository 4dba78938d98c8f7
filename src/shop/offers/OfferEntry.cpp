// An offer in the shop's list, or on a banner in a dialog that sells something itself.
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "player/TimeService.h"
#include "shop/list/PackageItemsView.h"
#include "shop/list/ShopEntryBase.h"
#include "shop/offers/PriceLoadingView.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
class OfferEntry final : public ShopEntryBase {
  void CreateInnerViews(const ShopPackageBase& package) override {
    const auto& offer = dynamic_cast<const OfferPackage&>(package);
    _title->SetText(offer.Title);
    _badge->SetActive(!offer.BadgeText.empty());
    _badgeText->SetText(offer.BadgeText);
    _coins->SetActive(offer.Coins > 0);
    _coinAmount->SetText(LocalizationUtils::ToGroupedString(offer.Coins));
    _items->Show(offer.Items);
    if (_picture && !offer.Picture.empty()) _picture->SetSprite(Resources::Instance().Load<Sprite>(offer.Picture));
    constexpr int64_t longest = 30 * 86400;  // what is always sold needs no clock
    _timer->Object().SetActive(offer.RemainingTime() < longest);
    _timer->Initialize([end = offer.EndTime] { return end - TimeService::Instance().CurrentTimeInSeconds(); },
                       {this, [this] { SetButtonActiveState(false); }});
    SetButtonActiveState(offer.RemainingTime() > 0);
    if (_priceLoading) _priceLoading->Initialize(Data().Package);
  }
  // The offer may have ended while it is still shown.
  void OnPurchaseButton() override {
    if (dynamic_cast<const OfferPackage&>(*Data().Package).RemainingTime() > 0)
      return ShopEntryBase::OnPurchaseButton();
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("offer_expired"));
  }

  Ref<TypesetterTemplate> _title, _badgeText, _coinAmount;
  Ref<SceneObject> _badge, _coins;
  OptionalRef<SpriteRenderer> _picture;
  Ref<PackageItemsView> _items;
  Ref<DialogTimer> _timer;
  OptionalRef<PriceLoadingView> _priceLoading;  // without it, the default price is shown until the store tells its own
  FIELDS(ShopEntryBase, _title, _badgeText, _coinAmount, _badge, _coins, _picture, _items, _timer, _priceLoading)
};
COMPONENT(OfferEntry);
}  // namespace game
