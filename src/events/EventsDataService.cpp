#include "events/EventsDataService.h"

#include <eventMetaData.pb.h>

#include <algorithm>
#include <map>

#include "collection/season/CollectionDataService.h"
#include "engine/core/TypeName.h"
#include "events/EventType.h"
#include "events/GameEventCallbackService.h"
#include "events/IEventService.h"
#include "foundation/logging/LogManager.h"
#include "mainscene/MainSceneStateService.h"
#include "protocol/Messages.h"

namespace game {
// The order in which events hear of the catalogue. Types that are not set up are skipped.
static constexpr int HandOverOrder[] = {
    EventType::Marathon,   EventType::RiriDuda,  EventType::DuckRace,  EventType::ItemHunt,     EventType::HelmetRush,
    EventType::TeamBattle, EventType::TeamChest, EventType::SpaceTrip, EventType::JetpackRide,  EventType::TreasureCave,
    EventType::Collection, EventType::RivetPass, EventType::Merge,     EventType::MissionCenter};

static CatalogueEvent Read(const pb::EventMetaData& event) {
  return {{.Id = int(event.id()),
           .StartTime = event.startdate(),
           .FinishTime = event.enddate(),
           .Version = event.version(),
           .Data = StoredJson(event.data())},
          event.dlckey()};
}

void EventsDataService::OnEventDataListReceived(const Catalogue& events) {
  std::map<int, std::vector<CatalogueEvent>> byType;
  for (const pb::EventMetaData& event : events) {
    if (std::ranges::find(HandOverOrder, event.type()) == std::end(HandOverOrder))
      LogManager::LogWarning(LogTag::Debug, "Received unsupported event type: {0}", event.type());
    else if (int(event.id()) == 0)  // which stands for no event everywhere else
      LogManager::ReportError(LogTag::Debug, "An event of type {0} cannot be played: it has no id", event.type());
    else
      byType[event.type()].push_back(Read(event));
  }
  for (const int type : HandOverOrder) {
    const auto sent = byType.find(type);
    if (sent == byType.end()) continue;
    if (type == EventType::Collection)
      Guarded("CollectionDataService", [&] { CollectionDataService::OnCollectionInfoReceived(sent->second); });
    else if (auto* event = GameEventCallbackService::Instance().FindEvent(type))
      Guarded(TypeName(typeid(*event)), [&] { event->OnEventListReceived(sent->second); });
  }
  _homeScreenNews.Destroy();
  _homeScreenNews = ScopeManager::Instance().CreateTask(ServiceScopeType::ApplicationScope, TellHomeScreen());
  OnSuccess();
}

// Tells the home screen at once if it is open, or else as soon as it opens.
Routine EventsDataService::TellHomeScreen() {
  while (!MainSceneStateService::Find()) co_await NextFrame();
  MainSceneStateService::Instance().OnEventListReceived();
}
}  // namespace game
