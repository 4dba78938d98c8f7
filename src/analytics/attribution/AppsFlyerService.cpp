/*
 * Collects what the attribution kit should hear and passes it to AppsFlyerEventSenderService.
 * StartAppsFlyer subscribes to the kit, starts it and sends the launch events; SendEvent is the
 * one way out, where shared parameters are added and events that may be sent only once are held
 * back. Campaign data and the login may come in either order, so two flags make the user tags wait
 * for whichever is later. Login and retention events are chosen by the time since a stored date.
 */
#include "analytics/attribution/AppsFlyerService.h"

#include "analytics/AnalyticsAPIService.h"
#include "analytics/AnalyticsCommonDataService.h"
#include "analytics/GameAnalytics.h"
#include "analytics/KitSettings.h"
#include "analytics/attribution/AppsFlyerEventSenderService.h"
#include "analytics/attribution/CampaignTag.h"
#include "database/dao/GeneralDao.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/device/AnalyticsLibrary.h"
#include "engine/device/AttributionKit.h"
#include "engine/device/CrashReporter.h"
#include "engine/files/Preferences.h"
#include "foundation/app/Constants.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"
#include "publisher/HelvixAnalyticsService.h"
#include "system/DeviceUtils.h"

namespace game {
// Both parts must occur, in whatever order, and they may share an underscore: "zo_rwd_1" holds.
static const Listed<CampaignTag> Rewarded{{CampaignTag::Place::Rewarded, "is_rewarded", [](const std::string& name) {
  return name.find("_rwd_") != name.npos && name.find("zo_") != name.npos;
}}};

// For each half of the first two days.
static constexpr const char* LoginEvents[] = {"login_0_12", "login_12_24", "login_24_36", "login_36_48"};

static void LogDeepLink(const AttributionKit::DeepLink& link) {
  using enum AttributionKit::DeepLink::Status;
  LogManager::LogInfo(LogTag::AppsFlyer, "Deep link event received.");
  if (link.Is == Failed)
    LogManager::LogWarning(LogTag::AppsFlyer, "Deep link error. Error type:{}", link.Error);
  else if (link.Is == NotFound)
    LogManager::LogInfo(LogTag::AppsFlyer, "Deep link not found.");
  else
    LogManager::LogInfo(LogTag::AppsFlyer, "Deep link found. Type: {}.", link.IsDeferred ? "Deferred" : "Direct");
}

// The mark of "login_0_12" is kept as "af_login_0_12". SendEvent sets it, and a move to another
// device deletes those of the login events.
static KeyPreference<int> MarkOf(const std::string& event) {
  return {"af_" + event};
}

void AppsFlyerService::StartAppsFlyer() {
  auto& kit = AttributionKit::Instance();
  // Both subscriptions come before Start, so that nothing the kit reports while starting is
  // missed.
  _conversionData = kit.ConversionDataReceived.Subscribe(
      {this, [this](const AttributionTexts& data) { OnConversionDataReceived(data); }});
  _deepLink = kit.DeepLinkReceived.Subscribe([](const AttributionKit::DeepLink& link) { LogDeepLink(link); });
  const auto settings = Settings::Section<KitSettings>("Attribution");
  kit.Start(settings.Address, settings.Key);
  if (AnalyticsAPIService::IsThirdPartySharingDisabled()) kit.ShareWithNobody();
  UpdateAdditionalData();
  SendEvent({.Name = "first_launch", .IsOnce = true});
  SendEvent({.Name = "launch"});
  // Must come before TrySendLoginEvents, which counts the half days from the date that is set
  // here.
  SetInstallDateForLoginEvents();
  TrySendLoginEvents();
  TellPublisherOfDevice();
  // A player who already has an id counts as logged in from the start.
  if (UserService::Instance().UserId() != 0) SendLogin();
}

void AppsFlyerService::TellPublisherOfDevice() {
  auto& known = AnalyticsCommonDataService::Instance();
  if (known.IsInitialized())
    return HelvixAnalyticsService::Instance().SendAppsflyerDeviceTrackingEvent(
        AttributionKit::Instance().InstallId(), known.DeviceId().value_or(""), known.UsingAdvertisingIdAsDeviceId());
  LogManager::LogWarning(
      LogTag::AppsFlyer,
      "AnalyticsCommonDataService is not initialized yet. Waiting for initialization to send AppsFlyer "
      "device tracking event.");
  _deviceKnown = known.TriggerOnNextInitialization.Subscribe({this, [this] {
    // Ended before the new try, since that try may put a new subscription into the same member. It
    // also keeps a later initialization from sending the event twice.
    _deviceKnown.End();
    TellPublisherOfDevice();
  }});
}

void AppsFlyerService::UpdateAdditionalData() {
  if (const int64_t userId = UserService::Instance().UserId())
    AttributionKit::Instance().SetUserId(std::to_string(userId));
  const auto& analytics = AnalyticsAPIService::Instance();
  // The map then stays empty, which makes SendEvent try again with the next event.
  if (!analytics.Ready()) return;
  _additionalData["s"] = AnalyticsLibrary::Instance().AnalyticsUserId();
  _additionalData["device_id"] = MD5Utils::Md5Sum(analytics.GetDeviceIdWithSourceInfo().Id);
}

// Takes the event by value, because the shared parameters are written into it. They replace
// parameters of the same name that the caller has given.
void AppsFlyerService::SendEvent(Event event) {
  const auto mark = MarkOf(event.Name);
  if ((event.IsOnce && mark.IsSet()) || UserPropertiesDao::Instance().IsThirdPartySharingDisabledByBackend()) return;
  if (_additionalData.empty()) UpdateAdditionalData();
  for (const auto& [key, value] : _additionalData) event.Parameters[key] = value;
  if (const int64_t userId = UserService::Instance().UserId()) event.Parameters["user_id"] = std::to_string(userId);
  try {
    AppsFlyerEventSenderService::Instance().EnqueueEvent(event);
    // Set only after the event was accepted. If EnqueueEvent throws, the mark stays unset and a
    // later call may send the event again.
    if (event.IsOnce) mark.Set(1);
  } catch (...) {
    CrashReporter::Instance().LogEvent("AppsFlyerSendEventException");
    LogManager::ReportError(LogTag::AppsFlyer, "Send {} event Error: {}", event.Name, CaughtText());
  }
}

void AppsFlyerService::SendLogin() {
  // Lets only the first call through, so callers need not know whether the login was already sent.
  // The flag is true before the tags are tried below, as TrySendUserTagEvents requires.
  if (std::exchange(_isLoginSent, true)) return;
  SendEvent({.Name = "login"});
  if (std::exchange(_areTagsWaiting, false)) TrySendUserTagEvents();
}

void AppsFlyerService::OnConversionDataReceived(const AttributionTexts& data) {
  const auto found = data.find("campaign");
  std::string campaign = found == data.end() ? "" : found->second;
  // "{summer}" becomes "summer". A name made of braces alone ends up empty and is ignored below.
  std::erase_if(campaign, [](char c) { return c == '{' || c == '}'; });
  const auto& known = UserPropertiesDao::Instance().DownloadedCampaignName;
  // The name is kept between starts, so hearing of the same campaign again neither sends tags nor
  // counts as a change.
  if (campaign.empty() || campaign == known()) return;
  LogManager::LogInfo(LogTag::AppsFlyer, "Campaign name received : {}", campaign);
  known.Set(campaign);
  _isCampaignNameChanged = true;
  // Before the login the call below returns at once, and SendLogin makes up for it.
  _areTagsWaiting = !_isLoginSent;
  TrySendUserTagEvents();
}

void AppsFlyerService::TrySendUserTagEvents() {
  if (!_isLoginSent) return;
  const std::string campaign = UserPropertiesDao::Instance().DownloadedCampaignName();
  // Each tag that holds sends an event of its own, so one campaign can lead to several.
  for (const CampaignTag& tag : Listed<CampaignTag>::All())
    if (tag.Holds(campaign))
      GameAnalytics::Send({.Name = "UserTag", .Data = Payload().Add(tag.Key, true).Add("campaign_name", campaign)});
}

// A game that was carried over to another device begins anew there.
void AppsFlyerService::SetInstallDateForLoginEvents() {
  auto& general = GeneralDao::Instance();
  const auto &date = general.CachedInstallDateForLogin, &cachedDeviceId = general.CachedDeviceIDForLogin;
  const std::string deviceId = AnalyticsAPIService::Instance().GetDeviceIdWithSourceInfo().Id;
  // An empty cached id means that no device was noted yet, which is not a move.
  const bool isMoved = !cachedDeviceId().empty() && cachedDeviceId() != deviceId;
  if (isMoved) {
    LogManager::LogInfo(LogTag::AppsFlyer, "S is same but Device Id changed! Resetting InstallDateForLoginEvents!");
    // Without their marks the login events can be sent once more, now for the new device.
    for (const char* event : LoginEvents) MarkOf(event).Delete();
    Preferences::Instance().Save();
  } else if (ParseNumber<int64_t>(date())) {
    return;
  }
  // Reached after a move, or when no readable date is stored. Only a move starts the count from
  // now.
  const auto begin = isMoved ? Clock::Instance().UtcNow() : general.InstallDate();
  date.Set(std::to_string(TimeUtils::ToUnixTimeInMilliseconds(begin)));
  cachedDeviceId.Set(deviceId);
}
TimeUtils::Utc AppsFlyerService::InstallDateForLogin() const {
  auto& general = GeneralDao::Instance();
  const auto date = ParseNumber<int64_t>(general.CachedInstallDateForLogin());
  return date ? TimeUtils::FromUnixTimeMilliseconds(*date) : general.InstallDate();
}
// Whole hours are divided by 12: after 25 hours the index is 2, "login_24_36", and after 48 hours
// it is 4, past the end, so the text is empty. Division rounds toward zero, so a clock set back by
// less than 12 hours still gives the first event.
std::string AppsFlyerService::LoginEvent() const {
  const auto age = Clock::Instance().UtcNow() - InstallDateForLogin();
  const int64_t half = std::chrono::duration_cast<std::chrono::hours>(age).count() / 12;
  return half >= 0 && half < int64_t(std::size(LoginEvents)) ? LoginEvents[half] : "";
}
void AppsFlyerService::TrySendLoginEvents() {
  if (Constants::CurrentPlatform == "android") return;
  if (const std::string event = LoginEvent(); !event.empty()) SendEvent({.Name = event, .IsOnce = true});
}

// Tells on which of the first days after the installation the player came back. The stored stage is 1 if he came on the
// second day, and 2 if he came on the third as well. The fourth day adds 3.
void AppsFlyerService::SendRetentionEvents() {
  // Days are spans of 24 hours since the installation, not calendar days. A player who comes on
  // each of them goes through the stages 0, 1, 2 and 5 and gets "3day_retention" on the last. If
  // he misses the third day, stage 1 becomes 4 and only "d3_retention" is sent. Stages from 3 on
  // match no branch, which ends the count.
  auto& general = GeneralDao::Instance();
  const double days =
      std::chrono::duration<double, std::ratio<86400>>(Clock::Instance().UtcNow() - general.InstallDate()).count();
  const int stage = general.Retention();
  if (days >= 1 && days < 2 && stage == 0) {
    SendEvent({.Name = "d1_retention", .IsOnce = true});
    general.Retention.Set(1);
  } else if (days >= 2 && days < 3 && stage == 1) {
    general.Retention.Set(2);
  } else if (days >= 3 && days < 4 && stage <= 2) {
    SendEvent({.Name = "d3_retention", .IsOnce = true});
    if (stage == 2) SendEvent({.Name = "3day_retention", .IsOnce = true});
    general.Retention.Set(stage + 3);
  }
}
}  // namespace game
