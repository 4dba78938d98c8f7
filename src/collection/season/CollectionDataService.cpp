/*
 * Passes seasons between the catalogue of events and the season table. The stored versions go out,
 * the received entries come in as rows, and CollectionService then chooses the current season.
 */
#include "collection/season/CollectionDataService.h"

#include <eventVersionDatum.pb.h>

#include "collection/season/CollectionService.h"
#include "events/EventType.h"
#include "protocol/Messages.h"

namespace game {
// Seasons that the table counts as finished are left out. Each entry carries the collection's
// event type, which tells it apart from other events in the catalogue.
std::vector<pb::EventVersionDatum> CollectionDataService::GetKnownVersions() {
  std::vector<pb::EventVersionDatum> versions;
  for (const auto& season : CollectionFeatureDao::Instance().GetAllNotFinishedEntities()) {
    auto& version = versions.emplace_back();
    version.set_id(season->Id);
    version.set_version(season->Version);
    version.set_type(EventType::Collection);
  }
  return versions;
}
void CollectionDataService::OnCollectionInfoReceived(const std::vector<CatalogueEvent>& received) {
  CollectionFeatureDao::Rows seasons;
  for (const CatalogueEvent& each : received)
    seasons.push_back(std::make_shared<CollectionFeatureEntity>(CollectionFeatureEntity{.Id = each.Id,
                                                                                        .StartTime = each.StartTime,
                                                                                        .FinishTime = each.FinishTime,
                                                                                        .Version = each.Version,
                                                                                        .Data = each.Data,
                                                                                        .DlcKey = each.DlcKey}));
  // The rows must be stored before ChooseSeason runs, so that a season received just now can be
  // chosen.
  CollectionFeatureDao::Instance().InsertOrUpdateEntities(seasons);
  CollectionService::Instance().ChooseSeason();
}
}  // namespace game
