/*
 * Holds the two commands that carry attribution data to the game server, and what happens when it
 * answers. A reply to the device command releases the events held by AppsflyerBackendFacade; a
 * reply to the event command deletes the rows that the server has taken. Both are bound to the
 * user id.
 */
#include "analytics/attribution/AppsflyerCommands.h"

#include "analytics/AnalyticsAPIService.h"
#include "analytics/attribution/AppsFlyerEventSenderService.h"
#include "analytics/attribution/AppsflyerBackendFacade.h"
#include "foundation/logging/LogManager.h"
#include "system/DeviceUtils.h"

namespace game {
STORED_COMMAND(UpdateDeviceMetadataCommand);

UpdateDeviceMetadataCommand::UpdateDeviceMetadataCommand(Request request) : StoredCommandOf({.UserIdBound = true}) {
  _request = std::move(request);
}
// Pairs the name of each field with its protobuf number. The array is static because the returned
// span only points to it.
std::span<const StoredField> UpdateDeviceMetadataCommand::Fields() const {
  static constexpr StoredField fields[] = {
      {"advertising_id", Request::kAdvertisingIdFieldNumber},
      {"idfa", Request::kIdfaFieldNumber},
      {"idfv", Request::kIdfvFieldNumber},
      {"att", Request::kAttFieldNumber},
      {"apps_flyer_id", Request::kAppsFlyerIdFieldNumber},
      {"is_sharing_filter_enable", Request::kIsSharingFilterEnableFieldNumber},
      {"os_version", Request::kOsVersionFieldNumber},
      {"platform", Request::kPlatformFieldNumber},
      {"analytics_user_id", Request::kAnalyticsUserIdFieldNumber, StoredField::Identity},
      {"device_id_hash", Request::kDeviceIdHashFieldNumber}};
  return fields;
}
void UpdateDeviceMetadataCommand::OnReply(const Answer&) {
  LogManager::LogInfo(LogTag::AppsFlyer, "Device metadata updated");
  AppsflyerBackendFacade::Instance().OnDeviceMetadataUpdated();
}
// Held events are not released here; they wait for a later reply or a later call of SendEvents.
void UpdateDeviceMetadataCommand::OnFailure(ReplyReason reason) {
  LogManager::LogWarning(LogTag::AppsFlyer,
                         "UpdateDeviceMetadataCommand: Failed to update device metadata with reason: {}",
                         EnumText(reason));
}

SendAppsflyerEventCommand::SendAppsflyerEventCommand(Request request, Callback<> onEnd)
    : CommandOf({.UserIdBound = true}), _onEnd(std::move(onEnd)) {
  _request = std::move(request);
}
// The facade leaves the hash of the device id out of the message, so it is filled in here.
void SendAppsflyerEventCommand::FillLate(Request& request) const {
  request.set_deviceidhash(MD5Utils::Md5Sum(AnalyticsAPIService::Instance().GetDeviceIdWithSourceInfo().Id));
}
// Rows are deleted before _onEnd frees their ids. If 3, 4 and 5 were sent and the answer names 3
// and 5, row 4 stays stored and can be sent again.
void SendAppsflyerEventCommand::OnReply(const Answer& answer) {
  const auto& keys = answer.processedclientkeys();
  AppsFlyerEventSenderService::Instance().ClearCompletedS2SEvents({keys.begin(), keys.end()});
  _onEnd();
}
}  // namespace game
