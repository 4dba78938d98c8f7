/*
 * Routes each attribution event to the kit of the device, to the game server, or to both.
 * EnqueueEvent chooses the way: the kit gets plain events at once, while events of completed
 * levels lie in the table until the inventory is synced and SendAllLevelEvents runs. The table
 * holds two queues, told apart by IsS2S. Rows for the kit are deleted once they are handed over,
 * rows for the server only when it names their ids or a full sync clears the table.
 */
#include "analytics/attribution/AppsFlyerEventSenderService.h"

#include <nlohmann/json.hpp>

#include "analytics/attribution/AppsflyerBackendFacade.h"
#include "backend/ServerNews.h"
#include "engine/device/AttributionKit.h"
#include "foundation/app/KeyPrefsUtils.h"
#include "foundation/logging/LogManager.h"
#include "player/InventoryService.h"
#include "player/TimeService.h"
#include "player/UserService.h"

namespace game {
using Json = nlohmann::ordered_json;
using Row = AppsFlyerEventDao::Row;

namespace {
Row Store(const AppsFlyerService::Event& event, bool isS2S) {
  const auto row = std::make_shared<AppsFlyerEventEntity>();
  row->EventName = event.Name;
  // With the replace handler, bytes that are not valid UTF-8 become replacement characters; the
  // default handler would throw here.
  row->Data = Json(event.Parameters).dump(-1, ' ', false, Json::error_handler_t::replace);
  row->IsS2S = isS2S;
  row->EventTime = TimeService::Instance().CurrentTimeInMilliseconds();
  row->IsCustomDataEvent = event.IsCustomData;
  AppsFlyerEventDao::Instance().InsertEntity(row);
  return row;
}
// The oldest event comes first.
AppsFlyerEventDao::Rows WaitingEvents(bool areS2S) {
  auto rows = AppsFlyerEventDao::Instance().GetAllEntries();
  std::erase_if(rows, [areS2S](const Row& row) { return row->IsS2S != areS2S; });
  std::ranges::sort(rows, {}, [](const Row& row) { return row->Id; });
  return rows;
}
void Delete(const AppsFlyerEventDao::Rows& events) {
  std::vector<int> ids;
  for (const Row& event : events) ids.push_back(event->Id.value_or(0));
  AppsFlyerEventDao::Instance().TryDeleteByIds(ids);
}
void SendThroughKit(const std::string& name, const AttributionTexts& parameters) {
  LogManager::LogInfo(LogTag::AppsFlyer, "Sending AppsFlyer event: {}", name);
  AttributionKit::Instance().SendEvent({name, parameters});
}
}  // namespace

void AppsFlyerEventSenderService::Initialize() {
  ListenToInventory();
  // The data of each player has an InventoryService of its own.
  _scopeCreated = ScopeManager::Instance().OnScopeCreated.Subscribe({this, [this](ServiceScopeType scope) {
    // Assigning the subscription anew lets go of the one to the former player's service.
    if (scope == ServiceScopeType::UserDataScope) ListenToInventory();
  }});
  // The server's state has replaced the player's, so events that the server has not heard of are deleted.
  _synced = ServerNews::Instance().Synced.Subscribe(
      {this, [](const ServerNews::FullSync&) { Delete(AppsFlyerEventDao::Instance().GetAllEntries()); }},
      SyncOrder::Attribution);
}
void AppsFlyerEventSenderService::ListenToInventory() {
  _inventorySynced = InventoryService::Instance().OnInventorySynced.Subscribe({this, [this] { SendAllLevelEvents(); }});
}

void AppsFlyerEventSenderService::EnqueueEvent(const AppsFlyerService::Event& event) {
  // An event without IsS2S goes through the kit whatever the config says. One with IsS2S goes
  // through the server, the kit or both, as the two switches tell.
  const bool goesThroughKit = !event.IsS2S || !KeyPrefsUtils::IsAppsflyerSDKDisabledByConfig();
  const bool goesThroughServer = event.IsS2S && !event.IsSentByS2S && KeyPrefsUtils::IsAppsflyerS2SEnabledByConfig();
  // Stored before the check for level events, because those leave early and their server row must
  // wait in the table, too.
  const Row forServer = goesThroughServer ? Store(event, true) : nullptr;
  // Matches "level_20_completed", for example.
  if (event.Name.starts_with("level_") && event.Name.ends_with("_completed")) {
    LogManager::LogInfo(LogTag::AppsFlyer, "Enqueueing AppsFlyer level event: {}", event.Name);
    if (goesThroughKit) Store(event, false);
    return;
  }
  if (forServer) AppsflyerBackendFacade::Instance().SendEvents({forServer});
  if (goesThroughKit) SendThroughKit(event.Name, event.Parameters);
}

void AppsFlyerEventSenderService::SendAllLevelEvents() {
  const auto levelEvents = WaitingEvents(false);
  for (const Row& event : levelEvents) {
    // Parsing without exceptions gives a value that is no object when the text is broken; the
    // event is then sent without parameters, so that it does not hold up the others.
    const Json parameters = Json::parse(event->Data, nullptr, false);
    SendThroughKit(event->EventName, parameters.is_object() ? parameters.get<AttributionTexts>() : AttributionTexts());
  }
  Delete(levelEvents);
  // Sends again what the server has not confirmed yet.
  if (UserService::Instance().UserId() != 0) AppsflyerBackendFacade::Instance().SendEvents(WaitingEvents(true));
}
// The ids are the client keys that AppsflyerBackendFacade took from the rows.
void AppsFlyerEventSenderService::ClearCompletedS2SEvents(const std::vector<int>& ids) {
  AppsFlyerEventDao::Instance().TryDeleteByIds(ids);
}
}  // namespace game
