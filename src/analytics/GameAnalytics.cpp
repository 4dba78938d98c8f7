/*
 * Turns events into the records that a sender takes, and builds the base object with which their
 * data begin. The named senders here only fill an AnalyticsEvent, and Send passes it on. Sending
 * and the base data both check for the application scope first, and the level is read only while
 * the user scope is active, so no service is asked for outside its scope.
 */
#include "analytics/GameAnalytics.h"

#include "analytics/AnalyticsCommonDataService.h"
#include "analytics/AnalyticsEventSender.h"
#include "analytics/RecordSources.h"
#include "engine/device/AttributionKit.h"
#include "engine/device/CrashReporter.h"
#include "foundation/app/Constants.h"
#include "player/InventoryService.h"
#include "system/DeviceUtils.h"

namespace game {
using enum ServiceScopeType;

// Tests of single services have neither of the two scopes.
static bool IsThereAnalytics() {
  return ScopeManager::Instance().IsScopeActive(GeneralApplicationScope);
}
// Gives 0 while no user scope is active, so records made then carry level 0 and not null.
static int PlayersLevel() {
  return ScopeManager::Instance().IsScopeActive(UserDataScope) ? InventoryService::Instance().CurrentLevel() : 0;
}
std::optional<int> AnalyticsEvent::CurrentLevel() {
  return PlayersLevel();
}

void GameAnalytics::Send(AnalyticsEvent event) {
  if (!IsThereAnalytics()) return;
  // The event is taken by value, so its texts can be moved out. Empty data are passed as absent
  // and not as "{}".
  AnalyticsEventSender::Instance().SendEventThreaded(
      {std::move(event.Name), event.Level, event.Value, std::move(event.Text1), std::move(event.Text2),
       std::move(event.Text3), event.Data.IsEmpty() ? std::nullopt : std::optional(event.Data.Text())});
}

void GameAnalytics::SendDynamicLevelsErrorData(const std::string& requestId, int errorCode, const std::string& message,
                                               Payload record) {
  // The empty Level overrides the member's default, which would read the player's level.
  Send({.Name = "DynamicLevelsError",
        .Level = {},
        .Text1 = requestId,
        .Text2 = errorCode,
        .Text3 = message,
        .Data = record.IsEmpty() ? JsonBaseData() : std::move(record)});
}
void GameAnalytics::SendDevicePerformanceData(int performanceLevel) {
  Send({.Name = "DevicePerformance",
        .Level = 0,
        .Text1 = performanceLevel,
        .Text2 = Constants::CurrentPlatform,
        .Text3 = Constants::GameVersion().ToString()});
}

// Outside the scope this is an empty object, to which callers can still add members.
Payload JsonBaseData() {
  if (!IsThereAnalytics()) return {};
  const auto& ids = AnalyticsCommonDataService::Instance();
  const auto sharedId = ids.DeviceId() ? std::optional("") : std::nullopt;  // this platform has no shared id
  return Payload()
      .Add("aid", ids.AdvertisingId())
      .Add("device_id", ids.DeviceId())
      .Add("app_version", Constants::CalculateBundleVersion(Constants::GameVersion().ToString()))
      .Add("shared_id", sharedId)
      .Add("app_instance_id", CrashReporter::Instance().InstanceId())
      .Add("af_id", AttributionKit::Instance().InstallId())
      .Add("os", Constants::OSVersionString())
      .Add("att", int(Constants::CurrentATTAuthorizationStatus()))
      .Add("online", int(NetworkUtils::IsThereConnection()))
      .Add("level_no", PlayersLevel());
}
Payload JsonBaseWithLevelInfoData() {
  return JsonBaseData().Add("level_info", GetLoadedLevelInfo());
}
}  // namespace game
