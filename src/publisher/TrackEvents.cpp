/*
 * Builds the events that the track service knows, each with a fixed name, a version and the keys
 * that are the same every time. The public functions put their arguments into a record and pass it
 * to Make, directly or through Count or Counted. Make turns the record into a Payload by way of
 * TrackForm and constructs the TrackEvent, which adds its id and time. Nothing is sent or stored
 * here; the caller gets the finished event.
 */
#include "publisher/TrackEvents.h"

#include <algorithm>

namespace game {
// `begin` has what is the same in all events of this name.
template <class Data>
static TrackEvent Make(const std::string& name, const Data& data, const Payload& begin = {}) {
  // The fixed keys come first and those of the record follow. The two must not overlap, so a key
  // given in `begin` has no place in the record's List.
  return TrackEvent(name, Payload(begin).Append(TrackForm<Data>::Write(data)));
}
// For records whose List has no "counter" key. "vppa.1.0.0" becomes the event name
// "count.vppa.1.0.0".
template <class Data>
static TrackEvent Counted(const std::string& nameAndVersion, const char* counter, const Data& data) {
  return Make("count." + nameAndVersion, data, Payload().Add("counter", counter));
}

// CountData lists "counter" itself, so it comes from the caller's data and is not put in front.
TrackEvent TrackEvents::Count(const std::string& nameAndVersion, const CountData& data) {
  return Make("count." + nameAndVersion, data);
}
// The kind alone is the name here, so only the data can tell one such event from another.
TrackEvent TrackEvents::LegacyCount(const CountData& data) {
  return Make("count", data);
}
TrackEvent TrackEvents::LegacyInstall(const InstallData& data) {
  return Make("install", data);
}
TrackEvent TrackEvents::LegacyVisit(const VisitData& data) {
  return Make("visit", data);
}
TrackEvent TrackEvents::LegacySession(const SessionData& data) {
  return Make("session", data);
}

// These events belong to the load id that they report, even if another one has begun meanwhile.
TrackEvent TrackEvents::ColdAppLoadId(int64_t previousOrPresent, int64_t present, const std::string& action) {
  // With 7 as the first id and 9 as the present one, the data has the value 7 while the event
  // itself belongs to 9.
  TrackEvent event =
      Count("cold_app_load_id.1.0.0", {.Counter = "cold_app_load_id", .Value = previousOrPresent, .Kingdom = action});
  event.AppLoadId = present;
  return event;
}
TrackEvent TrackEvents::WarmAppLoadId(int64_t cold, int64_t present, const std::string& action) {
  // The value links the warm load to its cold one; the warm load's own id is only in AppLoadId.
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

// Shares the counter "locale" with GameLocale. The phylum tells them apart: "device_platform_lang"
// here, "game_ui_lang" or "gameboard_lang" there.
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
// The system is the kingdom and the version the phylum, so versions can be counted within their
// system.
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
TrackEvent TrackEvents::PackageVersion(const PackageVersionData& package) {
  return Counted("package_version.1.0.2", "count.package_version", package);
}
TrackEvent TrackEvents::GameLocale(const GameLocaleData& locale) {
  return Counted("game_locale.1.0.0", "locale", locale);
}

// The counter is "TOS" although the event's name spells it out. The action becomes "view" or
// "accept" under "kingdom".
TrackEvent TrackEvents::TermsOfService(Agreement action) {
  return Counted("terms_of_service.1.0.1", "TOS", AgreementData{action});
}
TrackEvent TrackEvents::Vppa(Agreement action) {
  return Counted("vppa.1.0.0", "vppa", AgreementData{action});
}

TrackEvent TrackEvents::PubSdkAdImpression(const AdImpressionData& ad) {
  return Counted("pub_sdk_ad_impression.1.0.0", "pub_sdk_ad_impression", ad);
}
TrackEvent TrackEvents::PubSdkAdAction(const AdActionData& ad) {
  return Counted("pub_sdk_ad_action.1.0.1", "pub_sdk_ad_action", ad);
}
TrackEvent TrackEvents::PubSdkAdLoadedDetails(const AdLoadedDetailsData& ad) {
  return Counted("pub_sdk_ad_loaded_details.1.0.0", "pub_sdk_ad_loaded_details", ad);
}

// Has the same attribute as AuthMethod, so only the event's name separates the two.
TrackEvent TrackEvents::HxidLink(const HxidLinkData& link) {
  return Make("associate.hxid_link.1.0.0", link, Payload().Add("attribute", "snuid_device_mapping"));
}
TrackEvent TrackEvents::AuthMethod(const AuthMethodData& method) {
  // A copy, since the caller's record is const and the id may have to change.
  AuthMethodData told = method;
  // Every id below -1 becomes -1, the mark for unknown: -5 gives -1, while 0 and 7 stay.
  told.AuthMethodId = std::max<int64_t>(told.AuthMethodId, -1);
  return Make("associate.auth_method.1.0.0", told, Payload().Add("attribute", "snuid_device_mapping"));
}
// Differs from the Adjust event only in its name and attribute; the record and its keys are the
// same.
TrackEvent TrackEvents::AppsFlyerDeviceTracking(const DeviceTrackingData& device) {
  constexpr auto name = "appsflyer_device_tracking";
  return Make("associate.appsflyer_device_tracking.1.0.3", device, Payload().Add("attribute", name));
}
TrackEvent TrackEvents::AdjustDeviceTracking(const DeviceTrackingData& device) {
  constexpr auto name = "adjust_device_tracking";
  return Make("associate.adjust_device_tracking.1.0.3", device, Payload().Add("attribute", name));
}
// Only the channel is set, so the other install keys are left out.
TrackEvent TrackEvents::PlayerAuth(const std::string& channel) {
  return Make("install.player_auth.1.0.0", InstallData{.Channel = channel});
}
// The flag is always set, so a false is written as well and does not look like an absent one.
TrackEvent TrackEvents::PlayerActive(bool isActive) {
  return Make("visit.player_active.1.0.1", VisitData{.IsActive = isActive});
}
TrackEvent TrackEvents::PlayerDemographics(const std::string& appId, const std::string& surface, bool isInternal,
                                           DemographicsData player) {
  // Replaces whatever channel the caller has set. "500", "store" and false give
  // "500_store_external".
  player.Channel = fmt::format("{}_{}_{}", appId, surface, isInternal ? "internal" : "external");
  return Make("demographic.player_demographics.1.0.0", std::move(player));
}

// The amount and both balances are not optional, so a caller who leaves them out reports zeros.
TrackEvent TrackEvents::GameEconomy(const GameEconomyData& change) {
  return Make("economy.game_economy.1.0.3", change);
}
// Provider and Status have defaults too: a caller who does not set them reports "AMAZON" and
// "successful".
TrackEvent TrackEvents::PubSdkPurchase(const PurchaseData& purchase) {
  return Make("payment.pub_sdk_purchase.1.0.3", purchase);
}
}  // namespace game
