#pragma once
#include <vector>

#include "events/IEventService.h"

namespace card::protobuf::messages {
class EventVersionDatum;
}

namespace game {
// The server lists seasons in its catalogue of events, but the game does not treat them as events: EventsDataService
// hands them on to these functions.
namespace CollectionDataService {
// The versions of all seasons that are not over, so that the server sends only what is new.
std::vector<card::protobuf::messages::EventVersionDatum> GetKnownVersions();
void OnCollectionInfoReceived(const std::vector<CatalogueEvent>& seasons);
}  // namespace CollectionDataService
}  // namespace game
