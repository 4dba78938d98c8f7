/*
 * Maps the table of waiting events to its entity and removes events by their ids, grouped in one
 * Write.
 */
#include "database/dao/AppsFlyerEventDao.h"

namespace game {
using E = AppsFlyerEventEntity;
const TableOf<E> E::Table{"appsflyer_evt",
                          {{"id", &E::Id, CountedKey},
                           {"event", &E::EventName},
                           {"data", &E::Data},
                           {"is_s2s", &E::IsS2S, AddedLater},
                           {"time", &E::EventTime, AddedLater},
                           {"is_custom_data_event", &E::IsCustomDataEvent, AddedLater}}};

// Goes through the ids one by one; an empty list deletes nothing.
void AppsFlyerEventDao::TryDeleteByIds(const std::vector<int>& ids) {
  Write([&] {
    for (const int id : ids) DeleteByPrimaryKey(id);
  });
}
}  // namespace game
