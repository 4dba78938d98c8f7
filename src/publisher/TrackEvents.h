#pragma once
#include <initializer_list>

#include "publisher/TrackEvent.h"

namespace game {
// All that the publisher's track service knows, with the keys under which it expects each value. What is absent is left
// out.
namespace TrackEvents {
using Text = std::optional<std::string>;
using Number = std::optional<int64_t>;

// Counted facts, as "count.client_make.1.0.0". Most have their value under one key.
struct CountData {
  std::string Counter;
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
TrackEvent PackageVersion(const std::string& package, const std::string& version, SdkType type, const Text& language);
enum class LocaleType { GameUiLang, GameboardLang };
TrackEvent GameLocale(const std::string& locale, LocaleType type);

// What the player has agreed to.
enum class Agreement { View, Accept };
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

// Who the player is, and by which ids others know his device.
TrackEvent HxidLink(const std::string& linkedHxid);
TrackEvent AuthMethod(int64_t methodId, const std::string& userId, std::optional<Agreement> terms = {});
enum class DeviceIdType { Idfv, Idfa, GpsAdid, Aid, Duid };
struct DeviceTrackingData {
  std::string TrackerId, DeviceId;  // as the tracker knows the device, and as the device knows itself
  DeviceIdType Type;
  std::string OsVersion, Platform;
  Text DeviceModel{}, AppVersion{}, Snid{};
};
TrackEvent AppsFlyerDeviceTracking(const DeviceTrackingData& device);
TrackEvent AdjustDeviceTracking(const DeviceTrackingData& device);
TrackEvent PlayerAuth(const std::string& channel);
TrackEvent PlayerActive(bool isActive = true);

enum class Gender { Male, Female, Other };
struct DemographicsData {
  Number Age{}, AgeMax{}, AgeMin{};
  Text BirthDate{};  // "1990-03-05"
  std::optional<TrackEvents::Gender> Gender{};
  Text City{}, Country{}, EmailAddr{}, EmailStatus{}, FirstName{}, Ip{}, IpCountry{}, LastName{}, Locale{}, Phone{},
      PictureUrl{}, State{}, Timezone{}, UserName{}, Zip{}, Education{};
};
TrackEvent PlayerDemographics(const std::string& appId, const std::string& surface, bool isInternal,
                              const DemographicsData& player = {});

// What the player owns and pays.
enum class CurrencyFlow { Paid, Free, Mixed };
struct GameEconomyData {
  std::string Action, Currency;
  int64_t Amount, StartingBalance, EndingBalance;
  Text SourceType{}, SourceId{}, Family{}, Genus{}, GameCurrencyCategory{};
  Number PaidAmountIfMixedSpend{}, PaidStartingBalance{}, PaidEndingBalance{};
  std::optional<TrackEvents::CurrencyFlow> CurrencyFlow{};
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
  PaymentProvider Provider;
  int64_t ServiceTs;
  PaymentStatus Status = PaymentStatus::Successful;
  std::string ProviderTransactionId;
  std::optional<double> AmountPurchased{}, UsdAmount{}, LocalAmount{};
  Text CurrencyPurchased{}, LocalCurrency{}, Snid{}, TransactionType{};
  Number PaymentsReceiptId{};
};
TrackEvent PubSdkPurchase(const PurchaseData& purchase);

// Earlier forms without a version, whose keys are up to the caller: "count", "install", "visit", "session".
TrackEvent Legacy(const std::string& kind, const Payload& data);
}  // namespace TrackEvents
}  // namespace game
