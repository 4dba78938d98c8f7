#pragma once
#include "publisher/TrackEvent.h"

namespace game {
// A record of TrackEvents in the form in which the service knows it.
template <class Data>
struct TrackForm {
  static Payload Write(Data data);
  static Data Read(const TrackEvent& event);
};

// All that the publisher's track service knows. A record says what its event tells; what is absent is left out.
//   TrackEvents::GameLocale({.Kingdom = "de", .Type = TrackEvents::LocaleType::GameUiLang})
namespace TrackEvents {
using Text = std::optional<std::string>;
using Number = std::optional<int64_t>;

// What an event tells, as its own record or as that of its kind:
//   Read<GameLocaleData>(event).Type    Read<CountData>(event).Phylum
// What it does not tell, or in another form, has its default value.
template <class Data>
Data Read(const TrackEvent& event) {
  return TrackForm<Data>::Read(event);
}

// Counted facts, as "count.client_make.1.0.0". Most have their value under one key.
struct CountData {
  Text Counter{};
  Number Value{};
  Text Kingdom{}, Phylum{}, Class{}, Family{}, Genus{}, Attribute{};
};
TrackEvent Count(const std::string& nameAndVersion, const CountData& data);

// The start of the game, and each time that it sleeps or wakes; see AppLoadIds.
TrackEvent ColdAppLoadId(int64_t previousOrPresent, int64_t present, const std::string& action);
TrackEvent WarmAppLoadId(int64_t cold, int64_t present, const std::string& action);
TrackEvent ColdAppLoadCounter(int64_t count);
TrackEvent WarmAppLoadCounter(int64_t count);
TrackEvent ServerLoadId(int64_t id);

// The device and the build.
TrackEvent DeviceLocale(const std::string& language);
TrackEvent ClientBuildVersion(const std::string& version);
TrackEvent ClientMake(const std::string& maker);
TrackEvent ClientModel(const std::string& model);
TrackEvent ClientOsVersion(const std::string& system, const std::string& version);
TrackEvent ClientPlatform(const std::string& platform);
TrackEvent ClientNetworkCarrier(const std::string& carrier);
TrackEvent ClientNetworkConnection(const std::string& connection);
TrackEvent GoogleAid(const std::string& id);
TrackEvent Idfa(const std::string& id);
TrackEvent Idfv(const std::string& id);
enum class SdkType { Kel, Sdk3P, HelvixSdk };
struct PackageVersionData {
  std::string PackageName, PackageVersion;
  SdkType Type = SdkType::HelvixSdk;
  Text Language{};
};
TrackEvent PackageVersion(const PackageVersionData& package);
enum class LocaleType { GameUiLang, GameboardLang };
struct GameLocaleData {
  std::string Kingdom;  // the locale
  LocaleType Type = LocaleType::GameUiLang;
};
TrackEvent GameLocale(const GameLocaleData& locale);

// What the player has agreed to.
enum class Agreement { View, Accept };
struct AgreementData {
  Agreement Action = Agreement::View;
};
TrackEvent TermsOfService(Agreement action);
TrackEvent Vppa(Agreement action);

// Ads.
struct AdImpressionData {
  Text AdUnitId{}, NetworkPlacementId{}, RevenueAccuracy{}, CountryCode{}, NetworkAdaptor{}, AdFormat{};
  Text PublisherRev{}, ImpressionId{};
};
TrackEvent PubSdkAdImpression(const AdImpressionData& ad);
enum class AdAction { LoadAd, LoadedAd, Click, FailedLoadAd, DiscardedAd, AttemptAd, SkippedAd, FailedAd };
struct AdActionData {
  std::optional<AdAction> Action{};
  Text AdSlotName{}, ImpressionId{}, LineItemId{}, CreativeId{}, Attribute{};
  Number LoadMs{};
};
TrackEvent PubSdkAdAction(const AdActionData& ad);
enum class AdBannerSize { Size320x50 = 32050, Size350x55 = 35055, Size728x90 = 72890 };
struct AdLoadedDetailsData {
  Text PublisherRev{}, MaxAdUnitId{}, ImpressionId{}, NetworkAdaptorAdFormat{};
  std::optional<AdBannerSize> BannerSize{};
};
TrackEvent PubSdkAdLoadedDetails(const AdLoadedDetailsData& ad);

// Who the player is, and by which ids others know his device. The tracking source is who has found that out.
struct HxidLinkData {
  std::string LinkedHxid, TrackingSource = "publishing_sdk";
};
TrackEvent HxidLink(const HxidLinkData& link);
struct AuthMethodData {
  int64_t AuthMethodId = -1;  // -1: unknown
  std::string AuthMethodUserId, TrackingSource = "publishing_sdk";
  std::optional<Agreement> TosStatus{};
  Number Value3{};  // free for the game's own use
};
TrackEvent AuthMethod(const AuthMethodData& method);
enum class DeviceIdType { Idfv, Idfa, GpsAdid, Aid, Duid };
struct DeviceTrackingData {
  std::string TrackerId, DeviceId;  // as the tracker knows the device, and as the device knows itself
  DeviceIdType Type = DeviceIdType::Duid;
  std::string OsVersion, Platform;
  Text DeviceModel{}, AppVersion{}, Snid{};
};
TrackEvent AppsFlyerDeviceTracking(const DeviceTrackingData& device);
TrackEvent AdjustDeviceTracking(const DeviceTrackingData& device);
// The first start of an installation, and each start.
struct InstallData {
  Text Channel{}, SendKey{}, Kingdom{}, Phylum{}, Class{}, Family{}, Genus{};
  Number ExternalSendId{}, FromPlayerId{}, FromUid{}, SendSnid{};
};
TrackEvent PlayerAuth(const std::string& channel);
struct VisitData {
  Text Channel{}, Kingdom{}, Phylum{}, Class{}, Family{}, Genus{};
  Number ExternalSendId{}, FromSnid{}, FromTs{}, FromHxid{}, FromPlayerId{};
  std::optional<bool> IsActive{};  // true if it is absent
};
TrackEvent PlayerActive(bool isActive = true);
struct SessionData {
  Number StartTs{}, EndTs{}, ActiveTime{};
  Text Kingdom{}, Phylum{}, Class{}, Family{}, Genus{};
};

enum class Gender { Male, Female, Other };
struct DemographicsData {
  Text Channel{};  // "500_surface_internal": made from the arguments below
  Number Age{}, AgeMax{}, AgeMin{};
  Text BirthDate{};  // "1990-03-05"
  Text City{}, Country{}, EmailAddr{}, EmailStatus{}, FirstName{};
  std::optional<TrackEvents::Gender> Gender{};
  Text Ip{}, IpCountry{}, LastName{}, Locale{}, Phone{}, PictureUrl{}, State{}, Timezone{}, UserName{}, Zip{},
      Education{};
};
TrackEvent PlayerDemographics(const std::string& appId, const std::string& surface, bool isInternal,
                              DemographicsData player = {});

// What the player owns and pays.
enum class CurrencyFlow { Paid, Free, Mixed };
struct GameEconomyData {
  std::string Action, Currency;
  int64_t Amount = 0, StartingBalance = 0, EndingBalance = 0;
  Text SourceType{}, SourceId{}, Family{}, Genus{}, GameCurrencyCategory{};
  Number PaidAmountIfMixedSpend{}, PaidStartingBalance{}, PaidEndingBalance{};
  std::optional<TrackEvents::CurrencyFlow> CurrencyFlow{};
  Text Subdivision{};
  Number TotalAmount{};
};
TrackEvent GameEconomy(const GameEconomyData& change);

enum class PaymentProvider {
  Amazon,
  Android,
  Apple,
  AppleItunes,
  AppleItunesSandbox,
  AppleMac,
  Codashop,
  DirectPay,
  Facebook,
  FbCredits,
  GameCard,
  GoogleIab,
  GooglePlay,
  Ios,
  Ipad,
  Iphone,
  Itunes,
  Kindle,
  Microsoft,
  MicrosoftStore,
  Nintendo,
  NintendoEshop,
  Paymentech,
  PaymentechIntl,
  PaypalExo,
  Simulator,
  Stripe,
  WebGl,
  HelvixStore,
  ApplePayStripe
};
enum class PaymentStatus { Chargeback, Refunded, Successful };
struct PurchaseData {
  bool IsMdsPurchase = false;
  std::string IapName, PackagePrice;
  PaymentProvider Provider = PaymentProvider::Amazon;
  int64_t ServiceTs = 0;
  PaymentStatus Status = PaymentStatus::Successful;
  std::string ProviderTransactionId;
  std::optional<double> AmountPurchased{}, UsdAmount{}, LocalAmount{};
  Text CurrencyPurchased{}, LocalCurrency{}, Snid{}, AppId{}, TransactionType{};
  Number PaymentsReceiptId{};
};
TrackEvent PubSdkPurchase(const PurchaseData& purchase);

// Earlier forms without a version, whose content is up to the caller.
TrackEvent LegacyCount(const CountData& data);
TrackEvent LegacyInstall(const InstallData& data);
TrackEvent LegacyVisit(const VisitData& data);
TrackEvent LegacySession(const SessionData& data);
}  // namespace TrackEvents
}  // namespace game
