// The tile of the coin frenzy on the home screen, into which the stars of won levels fly.
#include "engine/scene/ComponentClass.h"
#include "events/EventType.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/EventDisplayBase.h"
#include "mainscene/displays/IPrioritizableDisplayService.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/displays/TileView.h"
#include "mainscene/tutorials/DisplayLesson.h"
#include "mainscene/tutorials/StepTutorialUtils.h"
#include "shop/frenzy/CoinFrenzyInfoDialog.h"
#include "ui/IndicatorView.h"

namespace game {
using enum CoinFrenzyOfferState;

class CoinFrenzyDisplay final : public EventDisplayBase {
 public:
  void Initialize(int order) override {
    EventDisplayBase::Initialize(order);
    _changed = CoinFrenzyService::Instance().OnChanged.Subscribe({this, [this] { UpdateView(); }});
    Show(false);
    UpdateView();
  }
  // The play button need not wait until the stars have arrived.
  bool IsReadyToClaim() override { return false; }

 private:
  void UpdateView() override {
    const auto& frenzy = CoinFrenzyService::Instance();
    if (const bool isShown = frenzy.CanShowOfferDisplay(); isShown != EligibleForActivation()) Show(isShown);
    if (!EligibleForActivation()) return;
    if (frenzy.CanShowClaimButtonOnOfferDisplay())
      View().ShowCall(FastLocalize::Get("claim"));
    else if (frenzy.ShouldShowCompletedTextOnDisplay())
      View().ShowText(FastLocalize::Get("completed"));
    else
      View().ShowRemainingTime(frenzy.RemainingTime());
    const int steps = frenzy.ClaimableStepCountForDisplay();
    View().Indicator().SetIndicatorState(!frenzy.IsPurchased()                     ? IndicatorData::Off()
                                         : frenzy.RemainingTime() < 0 && steps < 1 ? IndicatorData::RedExclamation()
                                         : steps > 0                               ? IndicatorData::GreenCount(steps)
                                                                                   : IndicatorData::Off());
  }
  void UpdateRemainingTime() override { UpdateView(); }

  void GetTouchAction(bool isAfterTutorial) override {
    auto& frenzy = CoinFrenzyService::Instance();
    if (frenzy.GetState() == WaitingForFinish) {
      Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("coin_frenzy_finished"));
      if (frenzy.IsSurelyOver()) frenzy.FinishOffer();
      return;
    }
    const auto open = [](bool isFirst) {
      CoinFrenzyService::Instance().SetTutorialAsShown();
      CoinFrenzyInfoDialog::Open({.Place = {ShopType::OfferDialog, ShopTrigger::OfferDisplay}, .IsFirst = isFirst});
    };
    if (frenzy.GetState() == WaitingForTutorial && !isAfterTutorial)
      return StepTutorialUtils::ShowEventTutorial(EventType::CoinFrenzy, {this, [open] { open(true); }});
    open(isAfterTutorial);
  }

  Subscription _changed;
};
COMPONENT(CoinFrenzyDisplay);

namespace {
class CoinFrenzyDisplayService final : public IPrioritizableDisplayService {
 public:
  CoinFrenzyDisplayService() {
    _changed = CoinFrenzyService::Instance().OnChanged.Subscribe(
        {this, [] { MenuDisplayService::Instance().InitializeDisplays(); }});
  }
  void InitializeDisplay(int order) override {
    auto& menu = MenuDisplayService::Instance();
    auto& tile =
        Instantiate<DisplayBase>("UI/MainScene/MenuDisplay/Displays/CoinFrenzyDisplay", &menu.DisplayContainer());
    menu.AddDisplay(DisplayType::CoinFrenzy, tile);
    tile.Initialize(order);
  }
  bool IsOpenAndAvailable() override { return CoinFrenzyService::Instance().IsOpen(); }
  bool IsReadyToOpenFirstTime() override { return IsOpenAndAvailable(); }

 private:
  Subscription _changed;
};
const Listed<HomeDisplay> Tile{{DisplayType::CoinFrenzy, [] { return std::make_unique<CoinFrenzyDisplayService>(); }}};
const Listed<DisplayLesson> Lesson{{DisplayLesson::Place::CoinFrenzy, EventType::CoinFrenzy, DisplayType::CoinFrenzy,
                                    "CoinFrenzyTutorialDialog",
                                    [] { return CoinFrenzyService::Instance().GetState() == WaitingForTutorial; }}};
}  // namespace
}  // namespace game
