/*
 * Chooses the ids of device and session at the first start, then finishes its work in a routine
 * once the player's data is open. The routine sends the device info, asks for the advertising id,
 * compares the device id with the one stored for the player, and at last tells the listeners.
 * Changes of focus stop and start analytics and may begin a new session. A session id that is not
 * empty also marks that the first start has happened.
 */
#include "analytics/AnalyticsCommonDataService.h"

#include "analytics/AnalyticsAPIService.h"
#include "analytics/Payload.h"
#include "database/dao/UserPropertiesDao.h"
#include "engine/core/Clock.h"
#include "engine/core/Guid.h"
#include "engine/device/AnalyticsLibrary.h"
#include "engine/device/CrashReporter.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"
#include "system/DeviceUtils.h"

namespace game {
void AnalyticsCommonDataService::Initialize(Callback<> onInitialized) {
  // Stands before the early return, so that a restart within the process renews the subscription
  // too.
  _focusChanged = FocusService::Instance().Subscribe({this, [this](bool focus) { OnFocusChanged(focus); }});
  if (!_sessionId.empty()) return;  // the game was restarted within the process
  _sessionId = NewGuid();
  const auto device = AnalyticsAPIService::Instance().GetDeviceIdWithSourceInfo();
  _deviceId = device.Id;
  _usesAdvertisingId = device.IsAdvertisingId;
  ScopeManager::Instance().CreateTask(ServiceScopeType::GeneralApplicationScope,
                                      InitializeData(std::move(onInitialized)));
}

Routine AnalyticsCommonDataService::InitializeData(Callback<> onInitialized) {
  // The user id and the stored properties read below belong to the player, so they can be used
  // only from here on.
  co_await Until([] { return ScopeManager::Instance().IsScopeActive(ServiceScopeType::UserDataScope); });
  auto& library = AnalyticsLibrary::Instance();
  const int64_t userId = UserService::Instance().UserId();
  library.SendDeviceInfo(Payload()
                             .Add("user_id", std::to_string(userId))
                             .Add("wifi", NetworkUtils::GetConnectionType())
                             .Add("shared_id", "")
                             .Text());
  // Subscribed before the request, so that even an immediate answer is heard. The handler ends its
  // own subscription, and so only the first answer counts.
  _advertisingIdReceived = library.AdvertisingIdReceived.Subscribe({this, [this](const std::string& id) {
    _advertisingIdReceived.End();
    _advertisingId = id;
    AdvertisingIdUpdated();
  }});
  library.RequestAdvertisingId();

  auto& player = UserPropertiesDao::Instance();
  // An empty stored id means that there is nothing to compare with, which is no anomaly.
  if (const std::string before = player.AnalyticsDeviceId(); !before.empty() && before != _deviceId) {
    LogManager::LogInfo(LogTag::Device, "Anomaly in device id has been found. Device ids are not same! Player: {}",
                        userId);
    CrashReporter::Instance().LogEvent("AnalyticsDeviceIDUpdate");
    player.AssignNewDeviceId();
  }
  // Set before the callbacks, so that whoever asks IsInitialized from within them gets true.
  _isInitialized = true;
  onInitialized();
  TriggerOnNextInitialization();
}

void AnalyticsCommonDataService::OnFocusChanged(bool focus) {
  auto& analytics = AnalyticsAPIService::Instance();
  LogManager::LogInfo(LogTag::Analytics, "Analytics {}", focus ? "resumed on focus in" : "paused on focus out");
  if (!focus) return analytics.StopAnalytics();
  constexpr double longestPause = 10 * 60;
  // A pause of exactly 600 seconds keeps the session; 601 seconds begin a new one. The id changes
  // before analytics starts again.
  if (Clock::Instance().RealTime() - FocusService::Instance().LastFocusOutTime() > longestPause) _sessionId = NewGuid();
  analytics.StartAnalytics();
}
}  // namespace game
