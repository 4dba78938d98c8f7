#include "publisher/TrackEvents.h"

#include <algorithm>

namespace game {
namespace {
// `names` are in the order of the enumerators.
template <size_t N, class E>
std::string NameOf(const char* const (&names)[N], E value) {
  return names[size_t(value)];
}
template <size_t N, class E>
TrackEvents::Text NameOf(const char* const (&names)[N], const std::optional<E>& value) {
  return value ? TrackEvents::Text(NameOf(names, *value)) : std::nullopt;
}
constexpr const char* Agreements[] = {"view", "accept"};

// A JSON object that leaves out absent values.
class Data {
 public:
  template <class T>
  Data&& Add(const char* key, const T& value) && {
    _payload.Add(key, value);
    return std::move(*this);
  }
  template <class T>
  Data&& Add(const char* key, const std::optional<T>& value) && {
    if (value) _payload.Add(key, *value);
    return std::move(*this);
  }
  operator const Payload&() const { return _payload; }

 private:
  Payload _payload;
};

// Two texts under one key. Nothing if neither is known.
TrackEvents::Text Pair(const TrackEvents::Text& first, const TrackEvents::Text& second) {
  if (!first && !second) return {};
  return first.value_or("") + ":" + second.value_or("");
}
}  // namespace

TrackEvent TrackEvents::Count(const std::string& nameAndVersion, const CountData& data) {
  return TrackEvent("count." + nameAndVersion, Data()
                                                   .Add("counter", data.Counter)
                                                   .Add("value", data.Value)
                                                   .Add("kingdom", data.Kingdom)
                                                   .Add("phylum", data.Phylum)
                                                   .Add("class", data.Class)
                                                   .Add("family", data.Family)
                                                   .Add("genus", data.Genus)
                                                   .Add("attribute", data.Attribute));
}
TrackEvent TrackEvents::Legacy(const std::string& kind, const Payload& data) {
  return TrackEvent(kind, data);
}

// These events belong to the load id that they report, even if another one has begun meanwhile.
TrackEvent TrackEvents::ColdAppLoadId(int64_t previousOrPresent, int64_t present, const std::string& action) {
  TrackEvent event =
      Count("cold_app_load_id.1.0.0", {.Counter = "cold_app_load_id", .Value = previousOrPresent, .Kingdom = action});
  event.AppLoadId = present;
  return event;
}
TrackEvent TrackEvents::WarmAppLoadId(int64_t cold, int64_t present, const std::string& action) {
  TrackEvent event = Count("warm_app_load_id.1.0.0", {.Counter = "warm_app_load_id", .Value = cold, .Kingdom = action});
  event.AppLoadId = present;
  return event;
}
TrackEvent TrackEvents::ColdAppLoadCounter(int64_t count) {
  return Count("cold_app_load_counter.1.0.0", {.Counter = "cold_app_load_counter", .Value = count});
}
TrackEvent TrackEvents::WarmAppLoadCounter(int64_t count) {
  return Count("warm_app_load_counter.1.0.0", {.Counter = "warm_app_load_counter", .Value = count});
}
TrackEvent TrackEvents::ServerLoadId(int64_t id) {
  return Count("server_load_id.1.0.0", {.Counter = "server_load_id", .Value = id});
}

TrackEvent TrackEvents::DeviceLocale(const std::string& language) {
  return Count("device_locale.1.0.1", {.Counter = "locale", .Kingdom = language, .Phylum = "device_platform_lang"});
}
TrackEvent TrackEvents::ClientBuildVersion(const std::string& version) {
  return Count("client_build_version.1.0.0", {.Counter = "client_build_version", .Kingdom = version});
}
TrackEvent TrackEvents::ClientMake(const std::string& maker) {
  return Count("client_make.1.0.0", {.Counter = "client_make", .Kingdom = maker});
}
TrackEvent TrackEvents::ClientModel(const std::string& model) {
  return Count("client_model.1.0.1", {.Counter = "client_model", .Kingdom = model});
}
TrackEvent TrackEvents::ClientOsVersion(const std::string& system, const std::string& version) {
  return Count("client_os_version.1.0.2", {.Counter = "client_os_version", .Kingdom = system, .Phylum = version});
}
TrackEvent TrackEvents::ClientPlatform(const std::string& platform) {
  return Count("client_platform.1.0.0", {.Counter = "client_platform", .Kingdom = platform});
}
TrackEvent TrackEvents::ClientNetworkCarrier(const std::string& carrier) {
  return Count("client_network_carrier.1.0.1", {.Counter = "client_network_carrier", .Kingdom = carrier});
}
TrackEvent TrackEvents::ClientNetworkConnection(const std::string& connection) {
  return Count("client_network_connection.1.0.0", {.Counter = "client_network_connection", .Kingdom = connection});
}
TrackEvent TrackEvents::GoogleAid(const std::string& id) {
  return Count("google_aid.1.0.0", {.Counter = "google_aid", .Kingdom = id});
}
TrackEvent TrackEvents::Idfa(const std::string& id) {
  return Count("idfa.1.0.0", {.Counter = "idfa", .Kingdom = id});
}
TrackEvent TrackEvents::Idfv(const std::string& id) {
  return Count("idfv.1.0.0", {.Counter = "idfv", .Kingdom = id});
}
// The only counter that has the kind before its name.
TrackEvent TrackEvents::PackageVersion(const std::string& package, const std::string& version, SdkType type,
                                       const Text& language) {
  constexpr const char* types[] = {"kel", "sdk_3p", "helvix_sdk"};
  return Count("package_version.1.0.2", {.Counter = "count.package_version",
                                         .Phylum = version,
                                         .Class = language,
                                         .Family = NameOf(types, type),
                                         .Genus = package});
}
TrackEvent TrackEvents::GameLocale(const std::string& locale, LocaleType type) {
  constexpr const char* types[] = {"game_ui_lang", "gameboard_lang"};
  return Count("game_locale.1.0.0", {.Counter = "locale", .Kingdom = locale, .Phylum = NameOf(types, type)});
}

TrackEvent TrackEvents::TermsOfService(Agreement action) {
  return Count("terms_of_service.1.0.1", {.Counter = "TOS", .Kingdom = NameOf(Agreements, action)});
}
TrackEvent TrackEvents::Vppa(Agreement action) {
  return Count("vppa.1.0.0", {.Counter = "vppa", .Kingdom = NameOf(Agreements, action)});
}

TrackEvent TrackEvents::PubSdkAdImpression(const AdImpressionData& ad) {
  return Count("pub_sdk_ad_impression.1.0.0", {.Counter = "pub_sdk_ad_impression",
                                               .Phylum = ad.ImpressionId,
                                               .Class = ad.PublisherRev,
                                               .Family = Pair(ad.RevenueAccuracy, ad.CountryCode),
                                               .Genus = Pair(ad.AdUnitId, ad.NetworkPlacementId),
                                               .Attribute = Pair(ad.NetworkAdaptor, ad.AdFormat)});
}
TrackEvent TrackEvents::PubSdkAdAction(const AdActionData& ad) {
  constexpr const char* actions[] = {"loadAd",      "loadedAd",  "click",     "failedLoadAd",
                                     "discardedAd", "attemptAd", "skippedAd", "failedAd"};
  return Count("pub_sdk_ad_action.1.0.1", {.Counter = "pub_sdk_ad_action",
                                           .Value = ad.LoadMs,
                                           .Kingdom = NameOf(actions, ad.Action),
                                           .Phylum = ad.LineItemId,
                                           .Class = ad.AdSlotName,
                                           .Family = ad.CreativeId,
                                           .Genus = ad.ImpressionId,
                                           .Attribute = ad.Attribute});
}
TrackEvent TrackEvents::PubSdkAdLoadedDetails(const AdLoadedDetailsData& ad) {
  return Count("pub_sdk_ad_loaded_details.1.0.0",
               {.Counter = "pub_sdk_ad_loaded_details",
                .Value = ad.BannerSize ? Number(int64_t(*ad.BannerSize)) : std::nullopt,
                .Phylum = ad.ImpressionId,
                .Class = ad.PublisherRev,
                .Genus = ad.MaxAdUnitId,
                .Attribute = ad.NetworkAdaptorAdFormat});
}

TrackEvent TrackEvents::HxidLink(const std::string& linkedHxid) {
  return TrackEvent(
      "associate.hxid_link.1.0.0",
      Data().Add("attribute", "snuid_device_mapping").Add("family", "publishing_sdk").Add("value1", linkedHxid));
}
TrackEvent TrackEvents::AuthMethod(int64_t methodId, const std::string& userId, std::optional<Agreement> terms) {
  return TrackEvent("associate.auth_method.1.0.0", Data()
                                                       .Add("attribute", "snuid_device_mapping")
                                                       .Add("family", "publishing_sdk")
                                                       .Add("value2", std::max<int64_t>(methodId, -1))
                                                       .Add("value1", userId)
                                                       .Add("kingdom", NameOf(Agreements, terms)));
}
static TrackEvent DeviceTracking(const std::string& name, const TrackEvents::DeviceTrackingData& device) {
  constexpr const char* types[] = {"idfv", "idfa", "gpsadid", "aid", "duid"};
  return TrackEvent("associate." + name + ".1.0.3", Data()
                                                        .Add("attribute", name)
                                                        .Add("value4", device.TrackerId)
                                                        .Add("value1", device.DeviceId)
                                                        .Add("family", NameOf(types, device.Type))
                                                        .Add("kingdom", device.OsVersion)
                                                        .Add("phylum", device.Platform)
                                                        .Add("class", device.DeviceModel)
                                                        .Add("genus", device.AppVersion)
                                                        .Add("overrideSnid", device.Snid));
}
TrackEvent TrackEvents::AppsFlyerDeviceTracking(const DeviceTrackingData& device) {
  return DeviceTracking("appsflyer_device_tracking", device);
}
TrackEvent TrackEvents::AdjustDeviceTracking(const DeviceTrackingData& device) {
  return DeviceTracking("adjust_device_tracking", device);
}
TrackEvent TrackEvents::PlayerAuth(const std::string& channel) {
  return TrackEvent("install.player_auth.1.0.0", Data().Add("channel", channel));
}
TrackEvent TrackEvents::PlayerActive(bool isActive) {
  return TrackEvent("visit.player_active.1.0.1", Data().Add("isActive", isActive));
}

TrackEvent TrackEvents::PlayerDemographics(const std::string& appId, const std::string& surface, bool isInternal,
                                           const DemographicsData& player) {
  constexpr const char* genders[] = {"male", "female", "other"};
  return TrackEvent("demographic.player_demographics.1.0.0",
                    Data()
                        .Add("channel", fmt::format("{}_{}_{}", appId, surface, isInternal ? "internal" : "external"))
                        .Add("age", player.Age)
                        .Add("ageMax", player.AgeMax)
                        .Add("ageMin", player.AgeMin)
                        .Add("birthDate", player.BirthDate)
                        .Add("city", player.City)
                        .Add("country", player.Country)
                        .Add("email", player.EmailAddr)
                        .Add("emailStatus", player.EmailStatus)
                        .Add("firstName", player.FirstName)
                        .Add("gender", NameOf(genders, player.Gender))
                        .Add("ip", player.Ip)
                        .Add("ipCountry", player.IpCountry)
                        .Add("lastName", player.LastName)
                        .Add("locale", player.Locale)
                        .Add("phone", player.Phone)
                        .Add("pictureUrl", player.PictureUrl)
                        .Add("state", player.State)
                        .Add("timezone", player.Timezone)
                        .Add("userName", player.UserName)
                        .Add("zip", player.Zip)
                        .Add("education", player.Education));
}

// The two balances are told as texts.
TrackEvent TrackEvents::GameEconomy(const GameEconomyData& change) {
  constexpr const char* flows[] = {"paid", "free", "mixed"};
  return TrackEvent("economy.game_economy.1.0.3", Data()
                                                      .Add("kingdom", change.Action)
                                                      .Add("currency1", change.Currency)
                                                      .Add("amount1", change.Amount)
                                                      .Add("currency3", std::to_string(change.StartingBalance))
                                                      .Add("currency4", std::to_string(change.EndingBalance))
                                                      .Add("phylum", change.SourceType)
                                                      .Add("class", change.SourceId)
                                                      .Add("family", change.Family)
                                                      .Add("genus", change.Genus)
                                                      .Add("amount2", change.PaidAmountIfMixedSpend)
                                                      .Add("amount3", change.PaidStartingBalance)
                                                      .Add("amount4", change.PaidEndingBalance)
                                                      .Add("currency2", change.GameCurrencyCategory)
                                                      .Add("currencyFlow", NameOf(flows, change.CurrencyFlow)));
}

TrackEvent TrackEvents::PubSdkPurchase(const PurchaseData& purchase) {
  constexpr const char* providers[] = {"AMAZON",
                                       "ANDROID",
                                       "APPLE",
                                       "APPLE_ITUNES",
                                       "apple_itunes_sandbox",
                                       "APPLE_MAC",
                                       "CODASHOP",
                                       "DIRECT_PAY",
                                       "FACEBOOK",
                                       "FB_CREDITS",
                                       "GAME_CARD",
                                       "GOOGLE_IAB",
                                       "GOOGLE_PLAY",
                                       "ios",
                                       "ipad",
                                       "iphone",
                                       "ITUNES",
                                       "KINDLE",
                                       "MICROSOFT",
                                       "MICROSOFT_STORE",
                                       "NINTENDO",
                                       "NINTENDO_ESHOP",
                                       "PAYMENTECH",
                                       "PAYMENTECH_INTL",
                                       "PAYPAL_EXO",
                                       "SIMULATOR",
                                       "STRIPE",
                                       "WebGL",
                                       "HELVIX_STORE",
                                       "APPLE_PAY_STRIPE"};
  constexpr const char* states[] = {"chargeback", "refunded", "successful"};
  constexpr int mdsClient = 495;
  return TrackEvent("payment.pub_sdk_purchase.1.0.3",
                    Data()
                        .Add("clientId", purchase.IsMdsPurchase ? std::optional(mdsClient) : std::nullopt)
                        .Add("kingdom", purchase.IapName)
                        .Add("phylum", purchase.PackagePrice)
                        .Add("provider", NameOf(providers, purchase.Provider))
                        .Add("service_ts", purchase.ServiceTs)
                        .Add("status", NameOf(states, purchase.Status))
                        .Add("transId", purchase.ProviderTransactionId)
                        .Add("amount1", purchase.AmountPurchased)
                        .Add("amount2", purchase.UsdAmount)
                        .Add("currency1", purchase.CurrencyPurchased)
                        .Add("local_amount", purchase.LocalAmount)
                        .Add("local_currency_code", purchase.LocalCurrency)
                        .Add("overrideSnid", purchase.Snid)
                        .Add("receiptId", purchase.PaymentsReceiptId)
                        .Add("transactionType", purchase.TransactionType));
}
}  // namespace game
