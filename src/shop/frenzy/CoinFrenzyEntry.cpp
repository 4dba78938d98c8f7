// A coin frenzy in the shop's list, or on a banner in a dialog that sells something itself.
#include "engine/scene/ComponentClass.h"
#include "foundation/scopes/Scenes.h"
#include "foundation/texts/FastLocalize.h"
#include "foundation/texts/LocalizationUtils.h"
#include "foundation/texts/TypesetterTemplate.h"
#include "shop/frenzy/CoinFrenzyInfoDialog.h"
#include "shop/list/ShopEntryBase.h"
#include "ui/dialogs/DialogTimer.h"
#include "ui/interactables/ActionButton.h"

namespace game {
class CoinFrenzyEntry final : public ShopEntryBase {
 public:
  void OnRecycle() override {
    _changed.End();
    ShopEntryBase::OnRecycle();
  }

 private:
  void CreateInnerViews(const ShopPackageBase& package) override {
    const auto& frenzy = dynamic_cast<const CoinFrenzyPackage&>(package);
    _coinText->SetText(LocalizationUtils::ToGroupedString(frenzy.MaxPossibleCoins));
    _badge->SetActive(!frenzy.BadgeText.empty());
    _badgeText->SetText(frenzy.BadgeText);
    const auto update = [this] { UpdateButton(); };
    _timer->Initialize([] { return CoinFrenzyService::Instance().RemainingTime(); }, {this, update});
    _changed = CoinFrenzyService::Instance().OnChanged.Subscribe({this, update});
    UpdateButton();
  }
  std::string PriceText() const override { return FastLocalize::Get("activate"); }
  void UpdateButton() {
    SetButtonActiveState(CoinFrenzyService::Instance().CanPurchase());
    _upTo->SetActive(!CoinFrenzyService::Instance().IsAllStepsCompleted());
  }
  // The button opens the coin machine, where the player can buy it.
  void OnPurchaseButton() override {
    if (!CoinFrenzyService::Instance().CanPurchase())
      return Scenes::Instance().ShowFloatingMessage(FastLocalize::Get("offer_expired"));
    CoinFrenzyInfoDialog::Open({.Place = Data().Place, .OnCompleted = Data().OnPurchaseResult});
  }

  Ref<TypesetterTemplate> _coinText, _badgeText;
  Ref<SceneObject> _badge, _upTo;
  Ref<DialogTimer> _timer;
  Subscription _changed;
  FIELDS(ShopEntryBase, _coinText, _badgeText, _badge, _upTo, _timer)
};
COMPONENT(CoinFrenzyEntry);

namespace {
// The template for this kind of package. A banner for lives shows only the coins to a player who needs no lives.
std::string PathOf(const CoinFrenzyPackage& package, bool isBanner) {
  constexpr const char* rows[] = {"Coin", "EgoCoinLife", "EgoCoinCleaner", "EgoCoinTime"};
  constexpr const char* banners[] = {"OnlyCoin", "Life", "EgoCleaner", "SandClock"};
  if (!isBanner) return std::string("UI/Shop/CoinFrenzy/Shop/ShopCoinFrenzyEntryBase_") + rows[size_t(package.Kind)];
  const bool hasNoLives = package.Kind == CoinFrenzyPackageType::LifeRefill && package.Items.empty();
  return std::string("UI/Shop/CoinFrenzy/Banner/ShopCoinFrenzyBannerEntry_") +
         banners[hasNoLives ? 0 : size_t(package.Kind)];
}
bool IsShownFor(ShopTrigger trigger) {
  using enum ShopTrigger;
  constexpr ShopTrigger triggers[] = {Shop,    RefillPrelevel, RefillLevelRetry,  RefillLifePanel,
                                      TimeEGO, SpaceEGO,       ShopTrigger::Inbox};
  return std::ranges::count(triggers, trigger) > 0;
}

ShopPackage FindPackage(const std::string& productId) {
  const auto package = CoinFrenzyService::Instance().TryGetCoinFrenzyPackage(ShopTrigger::Shop);
  return package && package->ProductId == productId ? package : nullptr;
}
void AddEntry(const ShopPlace& place, std::vector<ShopEntry>& entries) {
  const auto& frenzy = CoinFrenzyService::Instance();
  if (!IsShownFor(place.Trigger) || !frenzy.CanPurchase()) return;
  const auto package = frenzy.TryGetCoinFrenzyPackage(place.Trigger);
  const bool isBanner = place.IsBannerRow();
  entries.push_back({package, PathOf(*package, isBanner),
                     isBanner ? package->Priorities.Banner(place.Trigger) : package->Priorities.ShopEntry});
}
const Listed<ShopSale> Sale{{ShopSale::Place::CoinFrenzy, FindPackage, AddEntry}};
}  // namespace
}  // namespace game
