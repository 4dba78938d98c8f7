#include "shop/offers/SingleOfferService.h"

#include <algorithm>

#include "abtest/services/OfferAbServices.h"
#include "assets/content/AssetBundleMapperService.h"
#include "backend/GameBackendService.h"
#include "database/dao/UserPropertiesDao.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "player/InventoryService.h"
#include "shop/SetupOffers.h"
#include "shop/catalogue/ShopDataService.h"
#include "shop/offers/OfferAnalytics.h"
#include "shop/offers/OfferCommands.h"

namespace game {
using Kind = SingleOffer::Kind;

namespace {
const Listed<Offer> Single{{Offer::Place::Single, InitializeService<SingleOfferService>}};

bool IsShownAt(const SingleOffer& offer, const ShopPlace& place) {
  if (!place.IsBannerRow()) return offer.CanBeShownInShop;
  return place.Type == ShopType::ShopEgoBanner ? offer.CanBeShownInEgoBanner : offer.CanBeShownInOutOfLivesBanner;
}
OfferShownPlace BannerPlace(ShopTrigger trigger) {
  if (trigger == ShopTrigger::TimeEGO || trigger == ShopTrigger::SpaceEGO) return OfferShownPlace::EgoBanner;
  return trigger == ShopTrigger::RefillLevelRetry ? OfferShownPlace::RetryBanner : OfferShownPlace::LivesBanner;
}

ShopPackage FindPackage(const std::string& productId) {
  for (const SingleOffer* offer : SingleOfferService::Instance().ActiveOffers())
    if (offer->Package() && offer->Package()->ProductId == productId) return offer->Package();
  return {};
}
void AddEntries(const ShopPlace& place, std::vector<ShopEntry>& entries) {
  for (SingleOffer* offer : SingleOfferService::Instance().ActiveOffers()) {
    if (!offer->IsAvailable() || !IsShownAt(*offer, place)) continue;
    const auto& package = offer->Package();
    if (!ShopDataService::DoesContentSufficient(*package, place)) continue;
    const bool isBanner = place.IsBannerRow();
    const auto shownAt = isBanner ? BannerPlace(place.Trigger) : OfferShownPlace::ShopDialog;
    Callback<> onShown;
    if (place.Type != ShopType::ShopPage)
      onShown = {offer, [offer, shownAt] { GameAnalytics::SendSingleOfferShownData(*offer, shownAt); }};
    entries.push_back({package, "",
                       isBanner ? package->Priorities.Banner(place.Trigger) : package->Priorities.ShopEntry,
                       offer->Views().At(isBanner ? SingleOffer::BannerKey : SingleOffer::ShopKey), onShown});
  }
}
const Listed<ShopSale> Sale{{ShopSale::Place::SingleOffers, FindPackage, AddEntries}};

std::string IdsOf(const SpecialOfferDao::Rows& offers) {
  std::string ids;
  for (const auto& offer : offers) ids += fmt::format("{}{}", ids.empty() ? "" : ", ", offer->Id);
  return "[" + ids + "]";
}
}  // namespace

void SingleOfferService::Initialize() {
  ControllerInjectorBase::Initialize();
  LoadStarterOffer();
  ProcessOffers();
}
void SingleOfferService::ChooseAnew() {
  for (auto& offer : _offers) offer.reset();
  LoadStarterOffer();  // a test may set it up otherwise by now
  ProcessOffers();
  // Downloads the views of the starter offer before it begins.
  constexpr int firstLevelToPrepare = 5;
  if (InventoryService::Instance().CurrentLevel() >= firstLevelToPrepare && !DidPassStarterOfferTriggerLevel() &&
      !_dlcKey.empty())
    AssetBundleMapperService::Instance().TryRegisterAssetBundleHelperForPreDownload(_dlcKey, DLCCatalogType::Feature);
}

void SingleOfferService::LoadStarterOffer() {
  const auto& test = StarterOfferAbService::Instance();
  _data = test.IsCustomDataExist() ? test.StarterOfferData()
                                   : Resources::Instance().ReadText("Datasets/StarterOffer").value_or("");
  const auto json = ServerJson::Parse(_data);
  _isAvailable = json["available"].Flag();
  _triggerLevel = json["trigger_level"].Integer();
  _duration = json["duration"].Integer();
  _blockDuration = json["special_offer_block_duration"].Integer();
  _priority = json["priority"].Integer();
  _dlcKey = json["dlc_key"].Text();
}
int64_t SingleOfferService::GetMinimumStartTimeForSpecialOfferAndProgressiveOffers() const {
  return UserPropertiesDao::Instance().StarterOfferFinishTime() + _blockDuration;
}
bool SingleOfferService::DidPassStarterOfferTriggerLevel() const {
  return _triggerLevel < InventoryService::Instance().CurrentLevel();
}

std::unique_ptr<SingleOffer> SingleOfferService::Make(Kind kind, std::shared_ptr<OfferEntity> entity) {
  return std::make_unique<SingleOffer>(kind, std::move(entity), Callback<>{this, [this] { OnActiveOffersUpdated(); }});
}
void SingleOfferService::ProcessOffers() {
  auto& properties = UserPropertiesDao::Instance();
  if (properties.IsStarterOfferPurchased())
    _offers[0].reset();
  else if (const auto row = StarterOfferDao::Instance().GetActiveEntry(); row && !_offers[0])
    _offers[0] = Make(Kind::Starter, row);

  if (!_offers[0] && DidPassStarterOfferTriggerLevel()) {
    auto candidates =
        SpecialOfferDao::Instance().GetActiveOffers(GetMinimumStartTimeForSpecialOfferAndProgressiveOffers());
    if (const auto& test = SpecialOfferAbService::Instance(); test.IsEnabled()) {
      const auto before = std::exchange(candidates, test.UpdateOfferList(candidates));
      LogManager::LogInfo(LogTag::Offer, "Special offer list updated by AB test: {} -> {}", IdsOf(before),
                          IdsOf(candidates));
    }
    const auto bought = properties.PurchasedSpecialOffersList();
    for (const auto& candidate : candidates) {
      const auto free = std::find(_offers.begin() + 1, _offers.end(), nullptr);
      if (free == _offers.end()) break;
      if (!std::ranges::count(bought, candidate->Id) && !TryGetOfferById(candidate->Id))
        *free = Make(Kind::Special, candidate);
    }
  }
  OnActiveOffersUpdated();
}

void SingleOfferService::OnLevelWon(int) {
  LoadStarterOffer();
  if (InventoryService::Instance().CurrentLevel() == _triggerLevel) TrySetupStarterOffer();
}
void SingleOfferService::TrySetupStarterOffer(int64_t endTime) {
  LoadStarterOffer();  // on a new phone, its test comes after the game's start
  auto& properties = UserPropertiesDao::Instance();
  const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
  if (endTime < 1) endTime = now + _duration;
  const auto skip = [](std::string_view why) {
    LogManager::LogWarning(LogTag::Offer, "{}, skipping starting offer setup!", why);
  };
  if (!_isAvailable) return skip("Starter offer is disabled");
  if (properties.IsStarterOfferPurchased()) return skip("Player already purchased starter offer");
  if (now >= endTime) return skip("Starter offer already expired");
  LogManager::LogInfo(LogTag::Offer, "Starter offer created!");
  properties.StarterOfferFinishTime.Set(endTime);
  GameBackendService::Instance().Send(std::make_shared<SetStarterOfferStateCommand>(endTime, false));
  StarterOfferDao::Instance().InsertOrUpdateEntity(
      std::make_shared<OfferEntity>(OfferEntity{.Id = 0,
                                                .Data = StoredJson(_data),
                                                .Priority = _priority,
                                                .StartTime = now,
                                                .FinishTime = endTime,
                                                .OfferKey = "starter_offer",
                                                .DlcKey = _dlcKey,
                                                .Version = 1}));
  ProcessOffers();
}
void SingleOfferService::OnLevelEnd() {
  for (SingleOffer* offer : ActiveOffers()) offer->IncreaseTryCountWithoutShown();
}
void SingleOfferService::OnFullSync() {
  GameBackendService::Instance().Send(CommandList{std::make_shared<GetStarterOfferInfoCommand>(),
                                                  std::make_shared<GetSpecialOfferInfoCommand>(Callback<bool>())});
}

std::vector<SingleOffer*> SingleOfferService::ActiveOffers() const {
  std::vector<SingleOffer*> offers;
  for (const auto& offer : _offers)
    if (offer) offers.push_back(offer.get());
  return offers;
}
SingleOffer* SingleOfferService::TryGetOfferById(int64_t offerId) const {
  const auto offers = ActiveOffers();
  const auto found = std::ranges::find(offers, offerId, &SingleOffer::OfferId);
  return found == offers.end() ? nullptr : *found;
}
bool SingleOfferService::IsAnyAvailable() const {
  return std::ranges::any_of(ActiveOffers(), &SingleOffer::IsAvailable);
}
}  // namespace game
