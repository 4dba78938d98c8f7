// The tile of an offer on the home screen.
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/IPrioritizableDisplayService.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "shop/offers/SingleOfferDialog.h"
#include "shop/offers/SingleOfferService.h"
#include "system/FocusService.h"

namespace game {
class SingleOfferDisplay final : public DisplayBase {
 public:
  void SetOffer(int64_t offerId) {
    _offerId = offerId;
    _updated = SingleOfferService::Instance().OnActiveOffersUpdated.Subscribe({this, [this] { Show(IsAvailable()); }});
    _focusChanged = FocusService::Instance().Subscribe({this, [this](bool isBack) {
      if (isBack && !IsAvailable()) Show(false);
    }});
    Show(IsAvailable());
    SingleOffer* const offer = Offer();
    if (!offer || !offer->ShouldOpenByItself()) return;
    const auto open = [offerId, onClose = WhenDialogCloses()] {
      if (SingleOffer* found = SingleOfferService::Instance().TryGetOfferById(offerId))
        SingleOfferDialog::Open(*found, ShopTrigger::OfferAutoShow, onClose);
    };
    const auto isDue = [offerId] {
      const SingleOffer* found = SingleOfferService::Instance().TryGetOfferById(offerId);
      return found && found->ShouldOpenByItself();
    };
    DialogFlowTask::Register(MainSceneFlowTaskOrder::SingleOfferInfo, open, {.IsAvailable = isDue});
  }

 private:
  SingleOffer* Offer() const { return SingleOfferService::Instance().TryGetOfferById(_offerId); }
  bool IsAvailable() const { return Offer() && Offer()->IsAvailable(); }
  void UpdateRemainingTime() override {
    if (const SingleOffer* offer = Offer()) View().ShowRemainingTime(offer->Package()->RemainingTime());
  }
  void GetTouchAction(bool) override {
    if (IsAvailable()) return SingleOfferDialog::Open(*Offer(), ShopTrigger::OfferDisplay, WhenDialogCloses());
    HideEnded();
  }
  // The offer may have ended while the player looked at it.
  Callback<> WhenDialogCloses() {
    return {this, [this] {
      if (Offer() && Offer()->GetState() == OfferState::NotAvailable) HideEnded();
    }};
  }
  void HideEnded() {
    Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("offer_expired"));
    Show(false);
  }

  int64_t _offerId = -1;
  Subscription _updated;
  FocusService::FocusSubscription _focusChanged;
};
COMPONENT(SingleOfferDisplay);

namespace {
// Makes the tile of the offer at that place.
template <size_t Place>
class OfferDisplayService final : public IPrioritizableDisplayService {
 public:
  OfferDisplayService() {
    _updated = SingleOfferService::Instance().OnActiveOffersUpdated.Subscribe(
        {this, [] { MenuDisplayService::Instance().InitializeDisplays(); }});
  }
  void InitializeDisplay(int order) override {
    const SingleOffer& offer = *SingleOfferService::Instance().TryGetOffer(Place);
    auto& menu = MenuDisplayService::Instance();
    auto& tile =
        Instantiate(*offer.Views().At(SingleOffer::IconKey)->Root->Get<SingleOfferDisplay>(), &menu.DisplayContainer());
    menu.AddDisplay(Place == 0 ? DisplayType::StarterOffer : DisplayType::SpecialOffer1, tile);
    tile.Initialize(order);
    tile.SetOffer(offer.OfferId());
  }
  bool IsOpenAndAvailable() override {
    const SingleOffer* offer = SingleOfferService::Instance().TryGetOffer(Place);
    return offer && offer->CanBeShownAsDisplayIcon && offer->IsAvailable();
  }
  bool IsReadyToOpenFirstTime() override { return IsOpenAndAvailable(); }

 private:
  Subscription _updated;
};
const Listed<HomeDisplay> Starter{
    {DisplayType::StarterOffer, [] { return std::make_unique<OfferDisplayService<0>>(); }}};
const Listed<HomeDisplay> Special{
    {DisplayType::SpecialOffer1, [] { return std::make_unique<OfferDisplayService<1>>(); }}};
}  // namespace
}  // namespace game
