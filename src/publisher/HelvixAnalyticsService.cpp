#include "publisher/HelvixAnalyticsService.h"

#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/data/ServerJson.h"
#include "foundation/logging/LogManager.h"
#include "foundation/texts/TextForm.h"
#include "player/UserService.h"
#include "publisher/HelvixIdentityCalls.h"
#include "publisher/HelvixPublishing.h"
#include "publisher/PublisherDevice.h"
#include "publisher/TrackEvents.h"

namespace game {
static void Log(TrackEvent event) {
  HelvixPublishing::Instance().LogEvent(std::move(event));
}
// 0 before the game server has given one.
static int64_t UserId() {
  return ScopeManager::Instance().IsScopeActive(ServiceScopeType::UserDataScope) ? UserService::Instance().UserId() : 0;
}

// {"enabled": true, "platform_android": true, "version_min": "1.0.0", "rollout_percentage": 50, "debug_mode": false}
std::optional<HelvixAnalyticsService::Configuration> HelvixAnalyticsService::Read(const std::string& text) {
  const ServerJson json = ServerJson::Parse(text);
  const auto leastVersion = Version::Parse(json["version_min"].Text());
  if (!leastVersion) return {};
  constexpr int all = 100;
  const bool isInRollout = UserId() % all < json["rollout_percentage"].Integer();
  return Configuration{.IsEnabled = json["enabled"].Flag() && json["platform_android"].Flag() && isInRollout &&
                                    Constants::GameVersion() >= *leastVersion,
                       .IsDebugMode = json["debug_mode"].Flag(),
                       .LogLevel = json["logLevel"].Text()};
}

void HelvixAnalyticsService::SetRemoteConfigData(const std::string& json) {
  Apply(json);
  ForgetEventsWithoutKit();
}
void HelvixAnalyticsService::ForgetEventsWithoutKit() {
  if (auto& kit = HelvixPublishing::Instance(); !kit.IsStarted()) kit.ForgetEvents();
}
void HelvixAnalyticsService::TryLoadCachedConfigData() {
  if (const std::string cached = KeyPrefsUtils::HelvixAnalyticsConfig(); !cached.empty()) Apply(cached);
}
void HelvixAnalyticsService::Apply(const std::string& json) {
  constexpr auto off = R"({"enabled":false,"platform_ios":false,"platform_android":false,"version_min":"0.0.0",)"
                       R"("rollout_percentage":0,"debug_mode":false,"log_level":"error"})";
  const auto read = Read(json);
  if (!read) LogManager::LogWarning(LogTag::Helvix, "Failed to parse Helvix Remote Config JSON: {}", json);
  _configuration = read.value_or(Configuration());
  TryInitialize();
  KeyPrefsUtils::HelvixAnalyticsConfig.Set(read ? json : off);
}

void HelvixAnalyticsService::TryInitialize() {
  auto& kit = HelvixPublishing::Instance();
  if (!_configuration.IsEnabled)
    return LogManager::LogWarning(LogTag::Helvix, "Helvix Analytics is disabled. Skipping initialization.");
  if (kit.IsStarted()) return;
  LogManager::LogInfo(LogTag::Helvix, "Helvix Analytics starts.");
  const auto level = ParsePublisherLogLevel(_configuration.LogLevel);
  kit.Start(_configuration.IsDebugMode, level.value_or(PublisherLogLevel::Error));
  SetHelvixId(UserId());
}

// Does nothing before the kit has started: TryInitialize sets the id then.
void HelvixAnalyticsService::SetHelvixId(int64_t userId) {
  auto& kit = HelvixPublishing::Instance();
  HelvixIdentityCalls* const identities = kit.Identities();
  if (!kit.IsStarted() || !identities) return;
  constexpr int makersNetwork = 57;
  if (userId == 0)
    identities->SetAsAnonymous();
  else
    identities->SetWithNetworkUserId(makersNetwork, std::to_string(userId));
}

void HelvixAnalyticsService::SendAuthMethodEvent(SocialAccountType account, const std::string& accountId) {
  const int method = account == SocialAccountType::Facebook ? 1
                     : account == SocialAccountType::Apple  ? 54
                     : account == SocialAccountType::Google ? 65
                                                            : -1;
  Log(TrackEvents::AuthMethod({.AuthMethodId = method, .AuthMethodUserId = accountId}));
}
void HelvixAnalyticsService::SendTermsOfServiceViewEvent() {
  Log(TrackEvents::TermsOfService(TrackEvents::Agreement::View));
}
void HelvixAnalyticsService::SendTermsOfServiceAcceptEvent() {
  Log(TrackEvents::TermsOfService(TrackEvents::Agreement::Accept));
}
// If the player objects to sharing his data, the publisher must not learn his device ids either.
void HelvixAnalyticsService::SendAppsflyerDeviceTrackingEvent(const std::string& installId, const std::string& deviceId,
                                                              bool isAdvertisingId) {
  if (!PublisherDevice::MayTellAdvertisingIds()) return;
  using enum TrackEvents::DeviceIdType;
  Log(TrackEvents::AppsFlyerDeviceTracking({.TrackerId = installId,
                                            .DeviceId = deviceId,
                                            .Type = isAdvertisingId ? GpsAdid : Aid,
                                            .OsVersion = Constants::OSVersion(),
                                            .Platform = std::string(Constants::CurrentPlatform)}));
}
void HelvixAnalyticsService::SendGameEconomyEvent(const EconomyChange& change) {
  Log(TrackEvents::GameEconomy({.Action = change.Reason,
                                .Currency = change.Item,
                                .Amount = change.Amount,
                                .StartingBalance = change.CoinsBefore,
                                .EndingBalance = change.CoinsAfter}));
}
void HelvixAnalyticsService::SendPurchaseEvent(const Purchase& purchase) {
  Log(TrackEvents::PubSdkPurchase({.IapName = purchase.Product,
                                   .PackagePrice = purchase.Price,
                                   .Provider = TrackEvents::PaymentProvider::Android,
                                   .ServiceTs = purchase.Time,
                                   .ProviderTransactionId = purchase.TransactionId,
                                   .LocalAmount = ParseNumber<double>(purchase.Price).value_or(0),
                                   .LocalCurrency = purchase.Currency}));
}
// A revenue below 0 is not known.
void HelvixAnalyticsService::SendAdImpressionEventAsync(const AdImpression& ad) {
  Log(TrackEvents::PubSdkAdImpression(
      {.AdUnitId = ad.Unit,
       .RevenueAccuracy = ad.RevenuePrecision,
       .CountryCode = ad.Country,
       .NetworkAdaptor = ad.Network,
       .AdFormat = ad.Format,
       .PublisherRev = ad.Revenue > 0 ? std::optional(fmt::format("{}", ad.Revenue)) : std::nullopt}));
}
}  // namespace game
