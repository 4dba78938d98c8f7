#include "shop/offers/NoAdsOfferService.h"

#include <limits>

#include "ads/AdService.h"
#include "database/dao/NoAdsOfferDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/FastLocalize.h"
#include "mainscene/displays/DisplayBase.h"
#include "mainscene/displays/IPrioritizableDisplayService.h"
#include "mainscene/displays/MenuDisplayService.h"
#include "mainscene/flow/DialogFlowTask.h"
#include "player/InventoryService.h"
#include "player/InventoryTypeUtil.h"
#include "player/InventoryUserTypeHelper.h"
#include "shop/SetupOffers.h"
#include "shop/catalogue/OnDemandOfferSaleData.h"
#include "shop/catalogue/ShopSale.h"
#include "shop/offers/SingleOfferDialog.h"

namespace game {
namespace {
const Listed<Offer> NoAdsOffer{{Offer::Place::NoAds, InitializeService<NoAdsOfferService>}};

ShopPackage FindPackage(const std::string& productId) {
  const auto& package = NoAdsOfferService::Instance().Package();
  return package && package->ProductId == productId ? package : nullptr;
}
void AddEntry(const ShopPlace& place, std::vector<ShopEntry>& entries) {
  using enum ShopTrigger;
  const auto& offer = NoAdsOfferService::Instance();
  const bool fits = place.Trigger == Shop || place.Trigger == TimeEGO || place.Trigger == SpaceEGO;
  if (!fits || !offer.IsOpenAndAvailable()) return;
  const auto& package = offer.Package();
  const bool isBanner = place.IsBannerRow();
  entries.push_back({package, "", isBanner ? package->Priorities.Banner(place.Trigger) : package->Priorities.ShopEntry,
                     offer.Views().At(isBanner ? "ego_banner" : "shop_banner")});
}
const Listed<ShopSale> Sale{{ShopSale::Place::NoAds, FindPackage, AddEntry}};

class NoAdsOfferDisplayService final : public IPrioritizableDisplayService {
 public:
  NoAdsOfferDisplayService() {
    _changed = NoAdsOfferService::Instance().OfferChanged.Subscribe(
        {this, [] { MenuDisplayService::Instance().InitializeDisplays(); }});
  }
  void InitializeDisplay(int order) override {
    auto& menu = MenuDisplayService::Instance();
    const Template& view = *NoAdsOfferService::Instance().Views().At("display");
    auto& tile = Instantiate(*view.Root->Get<DisplayBase>(), &menu.DisplayContainer());
    menu.AddDisplay(DisplayType::NoAdsOffer, tile);
    tile.Initialize(order);
  }
  bool IsOpenAndAvailable() override { return NoAdsOfferService::Instance().IsOpenAndAvailable(); }
  bool IsReadyToOpenFirstTime() override { return IsOpenAndAvailable(); }

 private:
  Subscription _changed;
};
const Listed<HomeDisplay> Tile{{DisplayType::NoAdsOffer, [] { return std::make_unique<NoAdsOfferDisplayService>(); }}};
}  // namespace

class NoAdsOfferDisplay final : public DisplayBase {
 public:
  void Initialize(int order) override {
    DisplayBase::Initialize(order);
    const auto update = [this] { Show(NoAdsOfferService::Instance().IsOpenAndAvailable()); };
    _changed = NoAdsOfferService::Instance().OfferChanged.Subscribe({this, update});
    update();
  }

 private:
  void GetTouchAction(bool) override { NoAdsOfferService::Instance().ShowOfferDialog(ShopTrigger::OfferDisplay); }
  Subscription _changed;
};
COMPONENT(NoAdsOfferDisplay);

void NoAdsOfferService::Initialize() {
  ControllerInjectorBase::Initialize();
  auto& ads = AdService::Instance();
  const auto changed = [this] { OfferChanged(); };
  _subscriptions.push_back(ads.OnAdShown.Subscribe({this, [this] { OnAdShown(); }}));
  _subscriptions.push_back(ads.OnAdDataUpdated.Subscribe({this, changed}));
  _subscriptions.push_back(InventoryUserTypeHelper::Instance().OnNoAdsChanged.Subscribe({this, changed}));
}
void NoAdsOfferService::OnNoAdsInfoReceived(const std::string& json, int version) {
  auto& stored = NoAdsOfferDao::Instance();
  stored.Write([&] {
    stored.SetData(json);
    stored.Version.Set(version);
  });
  TryInitializeOffer();
  if (!_package) OfferChanged();
}

void NoAdsOfferService::TryInitializeOffer() {
  _package.reset();
  const std::string& data = NoAdsOfferDao::Instance().Data();
  if (InventoryUserTypeHelper::Instance().IsNoAdsPurchased())
    return LogManager::LogInfo(LogTag::Offer, "No Ads offer purchased no need to set offer.");
  if (data.empty()) return LogManager::LogInfo(LogTag::Offer, "No ads offer data is empty.");
  const auto json = ServerJson::Parse(data);
  _adAmountToForceShow = json["ad_amount_to_force_show"].Integer();
  _unlockLevel = json["unlock_level"].Integer();
  const auto sale = json["segment_data"];
  const std::string productId = sale["product_id"].Text();
  const auto product = OnDemandOfferSaleData::Read(productId);
  if (!product || product->Type != ShopPackageType::NoAds)
    return LogManager::ReportError(LogTag::Offer, "Offer product id is not valid {}! Trying to query sale data for it.",
                                   productId);
  OnDemandOfferSaleData::Instance().PerformQuery(productId);

  auto package = std::make_shared<OfferPackage>();
  package->Type = ShopPackageType::NoAds;
  package->ProductId = productId;
  package->DefaultPrice = product->DefaultPrice;
  package->AppsflyerEventName = product->Name;
  package->InventoryChangeReason = "NoAdsOfferPurchase";
  package->Title = FastLocalize::Get("no_ads_offer");
  package->EndTime = std::numeric_limits<int64_t>::max();
  package->Priorities = {json["shop_entry_priority"].Integer(), json["life_refill_banner_priority"].Integer(),
                         json["space_ego_banner_priority"].Integer(), json["time_ego_banner_priority"].Integer()};
  for (const ServerJson& item : sale["offer_content"].Elements()) {
    const RewardData reward{InventoryType(item["inventory_type"].Integer()), item["amount"].Integer()};
    if (reward.IsNothing() || !InventoryTypeUtil::IsReward(reward.RewardType)) continue;
    if (reward.RewardType == InventoryType::Coin)
      package->Coins = reward.Amount;
    else if (reward.RewardType != InventoryType::NoAds)
      package->Items.push_back(reward);
  }
  // The offer always grants NoAds itself, whether the server lists it or not.
  package->Items.push_back({InventoryType::NoAds, 1});
  _package = std::move(package);
  if (!_views.AreReady())
    _views.Load("OfferNoAds", {"dialog", "display", "shop_banner", "ego_banner"}, {this, [this] { OfferChanged(); }});
  OfferChanged();
}

bool NoAdsOfferService::IsOpenAndAvailable() const {
  return _package && !InventoryUserTypeHelper::Instance().IsNoAdsPurchased() &&
         InventoryService::Instance().CurrentLevel() >= _unlockLevel && AdService::Instance().CanShowAdForUser() &&
         UserPropertiesDao::Instance().AdSeen() && _views.AreReady();
}
void NoAdsOfferService::ShowOfferDialog(ShopTrigger trigger) {
  if (IsOpenAndAvailable()) SingleOfferDialog::Open(*_views.At("dialog"), _package, trigger);
}
void NoAdsOfferService::OnAdShown() {
  ++_adCount;
  const auto isDue = [this] { return IsOpenAndAvailable() && _adCount >= _adAmountToForceShow; };
  if (!isDue()) return;
  const auto open = [] {
    Instance()._adCount = 0;
    Instance().ShowOfferDialog(ShopTrigger::OfferAutoShow);
  };
  DialogFlowTask::Register(MainSceneFlowTaskOrder::NoAdsOfferInfo, open, {.IsAvailable = isDue});
}
}  // namespace game
