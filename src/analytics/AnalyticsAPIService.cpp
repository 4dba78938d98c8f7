/*
 * Opens and closes the analytics session and passes on what the server and the player decide about
 * sharing data with partners. News of pings and logins leads to events, to device metadata for the
 * backend and to a check of the sharing state. That check compares the current wish with the state
 * stored for the user, stores a change, and then lets every library concerned read it back from
 * the store. The active flag links the parts: login reports depend on it, and a second stop does
 * nothing.
 */
#include "analytics/AnalyticsAPIService.h"

#include <algorithm>

#include "analytics/AnalyticsCommonDataService.h"
#include "analytics/AnalyticsEventSender.h"
#include "analytics/GameAnalytics.h"
#include "analytics/KitSettings.h"
#include "analytics/attribution/AppsFlyerService.h"
#include "analytics/attribution/AppsflyerBackendFacade.h"
#include "backend/ServerNews.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/core/Guid.h"
#include "engine/device/AttributionKit.h"
#include "engine/device/CrashReporter.h"
#include "engine/device/SignInKit.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/EarlyExceptionCatcher.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"
#include "publisher/HelvixAnalyticsService.h"

namespace game {
void AnalyticsAPIService::Initialize() {
  // Subscriptions are made anew at each call, but the session is opened here just once in a
  // process. Later starts come from outside, as when the game regains focus.
  ListenToServer();
  if (!std::exchange(_isInitialized, true)) StartAnalytics();
}

void AnalyticsAPIService::ListenToServer() {
  const auto reportPing = [](const pb::PingResponseMessage&) {
    GameAnalytics::Send({.Name = "Ping", .Data = JsonBaseWithLevelInfoData()});
  };
  const auto reportLogin = [this](const ServerNews::Login&) {
    AppsflyerBackendFacade::Instance().TrySendUpdateDeviceMetadataCommand();
    // The metadata command above goes to the backend even while analytics is stopped. What follows
    // needs a running session.
    if (!Ready()) return;
    AppsFlyerService::Instance().UpdateAdditionalData();
    AppsFlyerService::Instance().SendLogin();
  };
  // The parameter is generic because pings and logins bring different types, and neither is looked
  // at.
  const auto updateSharing = [this](const auto&) { TryUpdateThirdPartySharingState(); };
  auto& news = ServerNews::Instance();
  // Initialize may run again within a process. Without this, each ping and login would be handled
  // once more after every restart.
  _news.clear();
  _news.push_back(news.PingArrived.Subscribe(reportPing, PingOrder::Analytics));
  _news.push_back(news.PingStored.Subscribe({this, updateSharing}, PingOrder::Sharing));
  _news.push_back(news.LoggedIn.Subscribe({this, reportLogin}, LoginOrder::Analytics));
  _news.push_back(news.LoggedIn.Subscribe({this, updateSharing}, LoginOrder::Sharing));
}

void AnalyticsAPIService::StartAnalytics() {
  const auto settings = Settings::Section<KitSettings>("Analytics");
  // The session must be open before the sender starts, since the sender begins at once to hand
  // over the events that have waited.
  AnalyticsLibrary::Instance().StartSession(settings.Address, settings.Key);
  _isActive = true;
  AnalyticsEventSender::Instance().Start();
  LogManager::LogInfo(LogTag::Analytics, "Analytics started.");
}
void AnalyticsAPIService::StopAnalytics() {
  if (!std::exchange(_isActive, false)) return;
  // The sender goes first, because its Stop still delivers the waiting events and needs the open
  // session for that.
  if (auto* sender = AnalyticsEventSender::Find()) sender->Stop();
  AnalyticsLibrary::Instance().StopSession();
}

// The first call also lets the crash reporter collect, because only now it is known whether the player agrees. The
// reporter is then told of all earlier errors.
void AnalyticsAPIService::OnUserSet(int64_t userId) {
  if (userId > 0)
    LogManager::LogInfo(LogTag::Analytics, "User id is set to: {0}", userId);
  else
    LogManager::LogInfo(LogTag::Analytics, "User id reset");
  // The library gets no id at all for 0 or less, whereas the crash reporter below gets the number
  // as text, such as "0".
  AnalyticsLibrary::Instance().SetUserId(userId > 0 ? std::optional(userId) : std::nullopt);
  // At the start of the game the publisher's service is made later, and then finds out by itself who plays.
  if (auto* publisher = HelvixAnalyticsService::Find()) publisher->SetHelvixId(userId);
  auto& reporter = CrashReporter::Instance();
  reporter.SetKey("user_id", std::to_string(userId));
  // Comes before the event and the early errors below, because it decides whether the crash
  // reporter collects.
  ApplyThirdPartySharingState();
  reporter.LogEvent("login", {{"user_id", std::to_string(userId)}});
  if (auto* early = EarlyExceptionCatcher::Find())
    for (const std::string& error : early->ConsumeErrors()) {
      // Set again before each exception, so that the key matches the error logged right after it.
      reporter.SetKey("ExceptionBeforeFirebaseInit", error);
      reporter.LogException("Before the reporter began: " + error);
    }
}
bool AnalyticsAPIService::IsThirdPartySharingDisabled() {
  const auto& player = UserPropertiesDao::Instance();
  return player.IsThirdPartySharingDisabledByBackend() || player.IsCcpaEnabled();
}
void AnalyticsAPIService::TryUpdateThirdPartySharingState() {
  const int64_t userId = UserService::Instance().UserId();
  const bool isOn = !IsThirdPartySharingDisabled();
  // Pings arrive again and again, so an unchanged state ends here. If the server newly forbids
  // sharing, false meets a stored true and the change goes through; at the next ping false meets
  // false and nothing is written or sent.
  if (isOn == KeyPrefsUtils::IsThirdPartySharingEnabled(userId)) return;
  // Must precede the call of ApplyThirdPartySharingState, which takes the state from this store
  // and not from `isOn`.
  KeyPrefsUtils::SetThirdPartySharingState(userId, isOn);
  LogManager::LogInfo(LogTag::Analytics, "Third Party Sharing state set to {}", isOn ? "opt-in" : "opt-out");
  ApplyThirdPartySharingState();
  AppsflyerBackendFacade::Instance().TrySendUpdateDeviceMetadataCommand();
}
void AnalyticsAPIService::ApplyThirdPartySharingState() {
  const bool isOn = KeyPrefsUtils::IsThirdPartySharingEnabled(UserService::Instance().UserId());
  CrashReporter::Instance().SetCollectionEnabled(isOn);
  if (!isOn) AttributionKit::Instance().ShareWithNobody();  // until the next start
  SignInKit::Instance().LimitDataUse(!isOn);
}

AnalyticsAPIService::DeviceIdWithSource AnalyticsAPIService::GetDeviceIdWithSourceInfo() const {
  const auto& known = AnalyticsCommonDataService::Instance();
  // Once the device id has been chosen, it is the answer to every later call, so the search below
  // matters for the first one.
  if (known.DeviceId()) return {*known.DeviceId(), known.UsingAdvertisingIdAsDeviceId()};
  const auto& library = AnalyticsLibrary::Instance();
  const std::string id = library.DeviceId();
  constexpr std::string_view sharedByMany[] = {"", "0", "00", "00000000", "0000000000000000", "0000000000000202"};
  if (std::ranges::find(sharedByMany, id) == std::end(sharedByMany)) return {id, false};
  if (const auto& advertisingId = known.AdvertisingId(); !advertisingId.value_or("").empty())
    return {*advertisingId, true};
  const std::string userId = library.AnalyticsUserId();
  // A new id differs at each call. It stays the same for the device only because
  // AnalyticsCommonDataService keeps the first answer.
  return {userId.empty() ? NewGuid() : userId, false};
}
}  // namespace game
