#include "ads/AdService.h"

#include "abtest/SegmentationService.h"
#include "abtest/UserSegmentationService.h"
#include "abtest/services/AdAbService.h"
#include "ads/AdAnalytics.h"
#include "ads/InterstitialAdController.h"
#include "analytics/AnalyticsAPIService.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "backend/GameBackendService.h"
#include "backend/ServerNews.h"
#include "backend/commands/SyncAdSawCommand.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/device/CrashReporter.h"
#include "engine/device/Device.h"
#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/app/RegionUtils.h"
#include "foundation/app/Settings.h"
#include "foundation/logging/LogManager.h"
#include "foundation/scopes/Scenes.h"
#include "player/AgeRules.h"
#include "player/InventoryUserTypeHelper.h"
#include "player/UserService.h"
#include "publisher/HelvixAnalyticsService.h"
#include "social/account/ATTUtils.h"

namespace game {
namespace {
constexpr auto EligibleSegment = "zo_ad_eligible";

struct AdSettings : Record {
  std::string Key, Unit;  // as the mediation knows the game and its ads; without them there are none
  FIELDS(Record, Key, Unit)
};

// The partners of the game learn what an ad is about to bring.
void TellPartners(const InterstitialAd& ad) {
  HelvixAnalyticsService::Instance().SendAdImpressionEventAsync({.Id = ad.Id,
                                                                 .Format = ad.AdFormat,
                                                                 .Unit = ad.AdUnit.Id,
                                                                 .Network = ad.Adapter,
                                                                 .Country = AdMediation::Instance().Country(),
                                                                 .Revenue = ad.Revenue,
                                                                 .RevenuePrecision = ad.RevenuePrecision});
  if (ad.Revenue <= 0) return;  // the revenue is not known
  AppsFlyerService::Instance().SendEvent(
      {.Name = "ad_revenue",
       .Parameters = {{"af_currency", "USD"}, {"af_revenue", fmt::format("{:.6f}", ad.Revenue)}},
       .IsS2S = true,
       .IsCustomData = true});
  for (const char* name : {"ad_impression", "custom_ad_impression"})
    CrashReporter::Instance().LogEvent(name, {{"currency", "USD"}, {"value", ad.Revenue}});
}

void SetAdAsSeen() {
  const auto& seen = UserPropertiesDao::Instance().AdSeen;
  if (seen()) return;
  seen.Set(true);
  GameBackendService::Instance().Send(std::make_shared<SyncAdSawCommand>());
}
}  // namespace

AdService::AdService() = default;
AdService::~AdService() = default;

void AdService::Initialize() {
  ControllerInjectorBase::Initialize();
  const auto update = [this](const auto&...) { UpdateAdData(); };
  const auto onLogin = [this](const ServerNews::Login&) {
    ListenToPlayer();
    TellPrivacy();
    if (_interstitials) _interstitials->OnUserChange();
    UpdateAdData();
  };
  auto& news = ServerNews::Instance();
  _news.clear();
  _news.push_back(news.PingStored.Subscribe({this, update}, PingOrder::Ads));
  _news.push_back(news.LoggedIn.Subscribe({this, onLogin}, LoginOrder::Ads));
  _news.push_back(AdAbService::Instance().Changed.Subscribe({this, update}));
  _news.push_back(UserSegmentationService::Instance().OnSegmentationDataUpdated.Subscribe({this, update}));
  _news.push_back(SegmentationService::Instance().OnSegmentationsConsumed.Subscribe({this, update}));
  ListenToPlayer();
  UpdateAdData();
  StartLibrary();
}
// These events belong to services that are made anew for each player.
void AdService::ListenToPlayer() {
  auto& player = InventoryUserTypeHelper::Instance();
  _playerNews.clear();
  _playerNews.push_back(player.OnUserSetAsPaid.Subscribe({this, [this] { UpdateAdData(); }}));
  _playerNews.push_back(player.OnNoAdsChanged.Subscribe({this, [this] { UpdateAdData(); }}));
}

void AdService::UpdateAdData() {
  if (const std::string text = KeyPrefsUtils::AdConfig(); !text.empty())
    _config = std::make_unique<AdConfigData>(text, AdAbService::Instance().AdData());
  _isUserEligible = IsUserEligible();
  if (_interstitials) _interstitials->SetConfig(_config->AdData.AdRequestConfig);
  OnAdDataUpdated();
}

bool AdService::IsUserEligible() const {
  const auto& player = InventoryUserTypeHelper::Instance();
  return _config && _config->AdData.AdEnabled && !player.IsNoAdsPurchased() && IsAllowedToPayer() &&
         SegmentationService::Instance().DoesSegmentationExist(EligibleSegment) && !MayBeChild();
}
bool AdService::IsAllowedToPayer() const {
  const AdData& rules = _config->AdData;
  if (!rules.DisableAdsForPayer) return true;
  if (rules.PayerMinPurchaseAmount < 1) return !InventoryUserTypeHelper::Instance().UserTypePaid();
  return UserSegmentationService::Instance().TotalPurchaseAmount() < rules.PayerMinPurchaseAmount;
}
bool AdService::CanShowAdForUser() const {
  return _isUserEligible && _interstitials;
}
bool AdService::UserEligibleToShowOfferButSdkNotInitialized() const {
  return _isUserEligible && !_config->IsCountryRestricted();
}

void AdService::StartLibrary() {
  const auto settings = Settings::Section<AdSettings>("Ads");
  const char* const reason = !_isUserEligible                                ? "NOT IN ELIGIBLE SEGMENT"
                             : _config->IsCountryRestricted()                ? "COUNTRY RESTRICTED"
                             : settings.Key.empty() || settings.Unit.empty() ? "NO AD UNIT"
                                                                             : nullptr;
  if (reason) return LogManager::LogInfo(LogTag::Ads, "Mediation SDK won't initialize, reason: {}", reason);
  auto& library = AdMediation::Instance();
  library.InitializeFBAudienceNetwork();
  library.SetAdvertiserTrackingEnabledForFBAudienceNetwork(ATTUtils::IsTrackingAllowed());
  TellPrivacy();
  if (const auto networks = _config->GetRestrictedNetworks(); !networks.empty())
    library.Set({{}, "x4R1e", fmt::format("{}", fmt::join(networks, ","))});
  library.Set({{}, "disable_b2b_ad_unit_ids", settings.Unit});
  // The library may have been started before a restart of the game.
  if (library.IsStarted()) return OnLibraryStarted();
  _news.push_back(library.Started.Subscribe({this, [this] { OnLibraryStarted(); }}));
  _isLibraryStarting = true;
  library.Start(settings.Key);
}
void AdService::OnLibraryStarted() {
  LogManager::LogInfo(LogTag::ApplovinMax, "Mediated network: {}",
                      fmt::join(AdMediation::Instance().AvailableNetworks(), ", "));
  const AdUnit unit{"zo_android_int", Settings::Section<AdSettings>("Ads").Unit};
  GameAnalytics::SendAdSdkInitializationCompletedEvent(unit);
  _interstitials = std::make_unique<InterstitialAdController>(unit);
  _interstitials->SetConfig(_config->AdData.AdRequestConfig);
  _interstitials->StartLoadNewInterstitialAdFlow();
}

// If two sources differ, the stricter one counts. Told again before each ad, since all of it may change.
void AdService::TellPrivacy() {
  const bool isSharingOff = AnalyticsAPIService::IsThirdPartySharingDisabled();
  const auto location = GeneralDao::Instance().Location().value_or(LocationData());
  const bool isInEurope = RegionUtils::IsGdprApplicableForAds(Constants::RegionName()) ||
                          RegionUtils::IsGdprApplicableForAds(location.IsoCode);
  AdMediation::Instance().SetPrivacy({.Consent = isSharingOff || isInEurope ? std::optional(false) : std::nullopt,
                                      .DoNotSell = isSharingOff,
                                      .UserId = std::to_string(UserService::Instance().UserId())});
}

void AdService::OnMainSceneInitialize() {
  LogManager::LogInfo(LogTag::Ads, "{}", GetDebugInfo().Text());
  if (_interstitials) _interstitials->StartLoadNewInterstitialAdFlow();
}

bool AdService::TryShowInterstitialAd(const std::string& trigger, const Callback<AdResult>& onOver) {
  if (!CanShowAdForUser()) {
    LogManager::LogWarning(LogTag::Ads, "Ad is not available, reason: {}.",
                           _isUserEligible ? "MEDIATION NOT INITIALIZED" : "NOT IN ELIGIBLE SEGMENT");
    return false;
  }
  if (!_interstitials->CanShowAd(_config->AdData)) return false;
  const InterstitialAd* const ad = _interstitials->Ad();
  const bool isOnline = Device::Instance().Network() != Reachability::None;
  GameAnalytics::SendAdTriggerEvent(ad, trigger, !isOnline ? -1 : ad ? 1 : 0);
  if (!isOnline || !ad) {
    LogManager::LogInfo(LogTag::Ads, "Can't show ad because there is no {}.", isOnline ? "ad loaded" : "connection");
    return false;
  }
  Guarded("partners of an ad", [&] { TellPartners(*ad); });
  if (auto* scenes = Scenes::Find()) _cover = scenes->Cover();
  _interstitials->ShowAd({this, [this, onOver](AdResult result) {
    _cover.Release();
    onOver(result);
  }});
  Guarded("mark of the first ad", SetAdAsSeen);
  OnAdShown();
  return true;
}
}  // namespace game
