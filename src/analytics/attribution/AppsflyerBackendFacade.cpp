/*
 * Sends stored attribution events to the game server and tells it of the device they come from.
 * Events are held in _pendingEvents until the device command can be built, and go out when the
 * server has answered that command. _eventsBeingSent keeps an event from being sent twice while a
 * reply is due. The rows themselves stay in the table, so this class may forget them without
 * losing them.
 */
#include "analytics/attribution/AppsflyerBackendFacade.h"

#include "analytics/AnalyticsAPIService.h"
#include "analytics/AnalyticsCommonDataService.h"
#include "analytics/attribution/AppsflyerCommands.h"
#include "backend/GameBackendService.h"
#include "engine/device/AnalyticsLibrary.h"
#include "engine/device/AttributionKit.h"
#include "foundation/app/Constants.h"
#include "foundation/logging/LogManager.h"
#include "player/UserService.h"
#include "system/DeviceUtils.h"

namespace game {
std::shared_ptr<Command> AppsflyerBackendFacade::TryGetDeviceMetadataUpdateCommand() {
  const auto& advertisingId = AnalyticsCommonDataService::Instance().AdvertisingId();
  // Judged anew at each try. It becomes true as soon as the command can be built, not when the
  // server has answered.
  _isDeviceMetadataValid = UserService::Instance().UserId() != 0 && advertisingId;
  if (!_isDeviceMetadataValid) return nullptr;
  pb::UpdateDeviceMetadataMessage device;
  device.set_advertisingid(*advertisingId);
  device.set_appsflyerid(AttributionKit::Instance().InstallId());
  device.set_issharingfilterenable(!AnalyticsAPIService::IsThirdPartySharingDisabled());
  device.set_osversion(std::to_string(Constants::AndroidSDKVersion()));
  device.set_platform(std::string(Constants::CurrentPlatform));
  device.set_analyticsuserid(AnalyticsLibrary::Instance().AnalyticsUserId());
  device.set_deviceidhash(MD5Utils::Md5Sum(AnalyticsAPIService::Instance().GetDeviceIdWithSourceInfo().Id));
  return std::make_shared<UpdateDeviceMetadataCommand>(std::move(device));
}

void AppsflyerBackendFacade::TryAddUpdateDeviceMetadataCommand(CommandList& commands) {
  if (auto command = TryGetDeviceMetadataUpdateCommand()) return commands.push_back(std::move(command));
  // Only needed when the command could not be built: once the advertising id is known, the command
  // is sent by itself instead of in a group.
  _advertisingIdUpdated = AnalyticsCommonDataService::Instance().AdvertisingIdUpdated.Subscribe(
      {this, [this] { TrySendUpdateDeviceMetadataCommand(); }});
}
void AppsflyerBackendFacade::TrySendUpdateDeviceMetadataCommand() {
  if (auto command = TryGetDeviceMetadataUpdateCommand()) GameBackendService::Instance().Send(std::move(command));
}
void AppsflyerBackendFacade::OnDeviceMetadataUpdated() {
  // The rows are taken out first, because SendEvents gets a reference and changes _pendingEvents
  // itself.
  SendEvents(std::exchange(_pendingEvents, {}));
}

void AppsflyerBackendFacade::SendEvents(const AppsFlyerEventDao::Rows& events) {
  if (!_isDeviceMetadataValid) {
    // Replaces what was held before. Callers that need all waiting rows read them from the table
    // again.
    _pendingEvents = events;
    return;
  }
  _pendingEvents.clear();
  pb::SendAppsflyerEventMessage message;
  std::vector<int> ids;
  for (const auto& event : events) {
    const int id = event->Id.value_or(0);
    // Skips rows without an id, and ids whose insertion fails because they are on their way. With
    // 3 being sent, the rows 3 and 4 yield a message with 4 alone.
    if (!id || !_eventsBeingSent.insert(id).second) continue;
    ids.push_back(id);
    auto& datum = *message.add_events();
    // The server names this key when it has taken the event, and the row is deleted by it.
    datum.set_clientkey(id);
    datum.set_eventname(event->EventName);
    datum.set_eventtime(event->EventTime);
    datum.set_iscustomdataevent(event->IsCustomDataEvent);
    if (event->IsCustomDataEvent) datum.set_data(event->Data);
  }
  // Also guarantees that the log line below finds a first event.
  if (ids.empty()) return;
  LogManager::LogInfo(LogTag::AppsFlyer, "Sending appsflyer event to backend: {0} and {1} more",
                      message.events(0).eventname(), ids.size() - 1);
  GameBackendService::Instance().Send(
      std::make_shared<SendAppsflyerEventCommand>(std::move(message), Callback<>{this, [this, ids] {
    // Runs after a reply and after a failure, so that events the server did not take can be sent
    // again.
    for (const int id : ids) _eventsBeingSent.erase(id);
  }}));
}
}  // namespace game
